/** Does something while `answerTo` gives the data that the app's server would answer. */
export async function withAnswers<T>(
  answerTo: (address: URL) => unknown,
  work: () => Promise<T>,
): Promise<T> {
  const { fetch } = globalThis
  globalThis.fetch = async (address) =>
    Response.json({ code: 200, data: answerTo(new URL(String(address))) })
  try {
    return await work()
  } finally {
    globalThis.fetch = fetch
  }
}
