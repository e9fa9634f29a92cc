import type { FormFile } from './form-file'

export function appendFile(form: FormData, field: string, { name, type, bytes }: FormFile): void {
  form.append(field, new Blob([bytes], { type }), name)
}
