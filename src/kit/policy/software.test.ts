/*
 * Compares the packages in `software.json` with the app's dependencies.
 */
import { expect, test } from 'vitest'
import { dependencies } from '../../../package.json'
import software from './software.json'

test('the privacy policy names all outside software (npm run software)', () => {
  const named = software.flatMap(({ packages }) => packages.map(({ name }) => name))
  // A package listed under two purposes fails too.
  expect(named.sort()).toEqual(Object.keys(dependencies).sort())
})
