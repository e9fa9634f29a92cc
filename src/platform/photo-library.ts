import { Asset, getPermissionsAsync, requestPermissionsAsync } from 'expo-media-library'

/** Adds the picture to the user's photos; rejects when the system refuses. */
export async function saveToLibrary(path: string, _name: string): Promise<void> {
  // The right to add pictures, and none to read them.
  const { granted } = await getPermissionsAsync(true, [])
  // Whatever the answer is, the system decides below.
  if (!granted) await requestPermissionsAsync(true, [])
  await Asset.create(path)
}
