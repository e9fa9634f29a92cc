import type { PickedFile } from './picked-file'

export function pickFile(types: readonly string[]): Promise<PickedFile | null> {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = types.join(',')
  return new Promise((resolve) => {
    input.onchange = () => {
      const [file] = input.files ?? []
      resolve(file ? { path: URL.createObjectURL(file), name: file.name, size: file.size } : null)
    }
    input.oncancel = () => resolve(null)
    input.click()
  })
}
