/** The phones' engine is not the one that runs the tour: it knows less. */

/** Run before the app, this takes away what phones lack. */
export const LACKS = `
  delete Array.prototype.toSorted
  delete Array.fromAsync
  delete Object.groupBy
  delete Map.groupBy
  for (const name of ['Atomics', 'FinalizationRegistry', 'Iterator', 'SharedArrayBuffer', 'WebAssembly'])
    delete globalThis[name]
  for (const name of Object.getOwnPropertyNames(Intl))
    if (!/^(Collator|DateTimeFormat|NumberFormat)$/.test(name)) delete Intl[name]
  const iterators = Object.getPrototypeOf(Object.getPrototypeOf([].values()))
  for (const name of Object.getOwnPropertyNames(iterators)) delete iterators[name]
`

/** Also where no screen of the tour comes by. */
const UNKNOWN = /\.toSorted\(|\bArray\.fromAsync\(|\b(Object|Map)\.groupBy\(/g

/** Phones lose what an async arrow function answers when its parameters are more than plain names. */
const LOSING = /\basync\((?![\w$,]*\)=>)(?:[^()]|\([^()]*\))*\)=>/g

/** The app as phones understand it; tells of what they do not. */
export function asPhonesRead(code: string, tell: (fault: string) => void): string {
  for (const { 0: found, index } of code.matchAll(UNKNOWN)) {
    tell(`phones have no ${found}): ${code.slice(index - 60, index + 60)}`)
  }
  return code.replace(LOSING, (found, index: number) => {
    tell(`phones lose what this function answers: ${code.slice(index - 20, index + 100)}`)
    return `${found}lost=>`
  })
}
