import { Refusal } from './refusal.js'

/** The largest push and the longest shared list have half as many. */
const MOST_VALUES = 150_000

const [QUOTE, BACKSLASH, COMMA, BRACKET, BRACE] = Buffer.from('"\\,[{')

/** Everybody waits while JSON is read: seconds, if it is made of little but commas and brackets. */
export function refuseManyValues(json: Buffer): void {
  if (json.length <= MOST_VALUES) return
  let values = 0
  let inText = false
  for (let i = 0; i < json.length; i++) {
    const sign = json[i]
    if (sign === QUOTE) inText = !inText
    else if (inText) i += Number(sign === BACKSLASH)
    else if (sign === COMMA || sign === BRACKET || sign === BRACE) values++
  }
  if (values > MOST_VALUES) throw new Refusal(400, 'there are too many values in the body')
}
