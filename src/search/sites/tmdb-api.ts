import { TMDB_API_KEY, TMDB_BASE_URL } from '@/constants/sites'
import { getRawJSON } from '@/services/client'
import { expectFields, type Fields } from '@/utils/json'
import { withHeaders } from './site'

const OPTIONS = withHeaders({ Accept: 'application/json' })

/** What TMDB answers; null on a failure and without a key. Empty parts of the query are left out. */
export async function askTmdb(path: string, query: readonly string[]): Promise<Fields | null> {
  if (!TMDB_API_KEY) return null
  const parts = [...query, `api_key=${TMDB_API_KEY}`].filter(Boolean)
  const address = `${TMDB_BASE_URL}/3/${path}?${parts.join('&')}`
  const answer = await getRawJSON(address, OPTIONS)
  return answer === null ? null : expectFields(answer)
}
