import { TMDB_API_KEY, TMDB_BASE_URL } from '@/constants/sites'
import { getRawJSON } from '@/services/client'
import { expectFields, type Fields } from '@/utils/json'
import { withHeaders } from './site'

const OPTIONS = withHeaders({ Accept: 'application/json' })

/** What TMDB answers; null on a failure and without a key. */
export async function askTmdb(path: string, query: string): Promise<Fields | null> {
  if (!TMDB_API_KEY) return null
  const address = `${TMDB_BASE_URL}/3/${path}?${query}&api_key=${TMDB_API_KEY}`
  const answer = await getRawJSON(address, OPTIONS)
  return answer === null ? null : expectFields(answer)
}
