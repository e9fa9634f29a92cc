import { beforeEach, expect, test, vi } from 'vitest'
import type { Database } from '@/db/database'
import { databaseWith, ME } from '@/db/test-database'
import {
  AddGroup,
  DeleteGroup,
  deleteLabel,
  MoveToGroup,
  RenameGroup,
  UpdateLabel,
} from './edit-labels'

let database: Database

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  database = await databaseWith()
  await database.write((writer) =>
    writer.insert('user_labels', [
      { id: 'label', owner: ME, content: '科幻', options: { type: 'item', labelPriority: 3 } },
      { id: 'list', owner: ME, content: '年度', options: { type: 'ranking' } },
    ]),
  )
})

const optionsOf = async (id: string) => (await database.get('user_labels').find(id)).options

test('a group is made, filled, renamed and deleted; its labels stay', async () => {
  const group = await AddGroup(database, '年度')
  const id = 'id' in group ? group.id : ''
  const label = { id: 'label', options: await optionsOf('label') }
  expect(await MoveToGroup(database, label, id)).toBe(true)
  expect(await optionsOf('label')).toEqual({ ...label.options, groupId: id })
  // As the sheet that opened before the move asks for it.
  expect(await UpdateLabel(database, { id: 'label', options: { img: 'cover' } })).toBe(true)
  expect(await optionsOf('label')).toEqual({ ...label.options, groupId: id, img: 'cover' })
  expect(await UpdateLabel(database, { id: 'label', options: { img: '' } })).toBe(true)
  expect(await RenameGroup(database, { id, content: '心情' })).toBe(true)
  expect(await DeleteGroup(database, id)).toBe(true)
  expect(await optionsOf('label')).toEqual({ ...label.options, img: '' })
  await expect(optionsOf(id)).rejects.toThrow()
})

test('names that are taken, and rows that are gone, are told', async () => {
  const taken = { errorKey: 'label_group_name_exist' }
  expect(await AddGroup(database, '科幻')).toEqual(taken)
  expect(await RenameGroup(database, { id: 'label', content: '年度' })).toEqual(taken)
  expect(await UpdateLabel(database, { id: 'label', content: '年度' })).toEqual({
    error: '该名称已存在',
  })
  const gone = { id: 'gone', content: 'x', options: {} }
  expect(await RenameGroup(database, gone)).toEqual({ errorKey: 'label_group_rename_fail' })
  expect(await MoveToGroup(database, gone)).toEqual({ errorKey: 'label_group_move_fail' })
  expect(await DeleteGroup(database, 'gone')).toEqual({ errorKey: 'label_group_delete_fail' })
  expect(await UpdateLabel(database, gone)).toEqual({ error: '未知错误' })
  expect(await deleteLabel(database, 'gone')).toBeNull()
})
