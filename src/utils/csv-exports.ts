import { type FileEntry, files } from '@/platform/files'

export const CSV_FILE_PREFIX = 'Nomra记录_'

const exportsIn = async (folder: string, ending: string): Promise<FileEntry[]> =>
  (await files.list(folder)).filter(
    ({ name }) => name.startsWith(CSV_FILE_PREFIX) && name.endsWith(ending),
  )

/** The tables into which a record was written for other programs. */
export const findCsvExports = (): Promise<FileEntry[]> => exportsIn(files.documents, '.csv')

/** Where an export grows until it is whole. */
export const partOfExport = (name: string): string => `${files.cache}${name}.part`

/** Removes all of them, and what was left when the app was killed while it wrote one. */
export async function removeCsvExports(): Promise<void> {
  const found = [...(await findCsvExports()), ...(await exportsIn(files.cache, '.part'))]
  for (const { path } of found) await files.remove(path)
}
