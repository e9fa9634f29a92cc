export interface FormFile {
  name: string
  type: string
  bytes: Uint8Array<ArrayBuffer>
}

/** Phones make no blob of bytes; their forms take whatever can tell its bytes. */
interface PhoneForm {
  append(field: string, file: object): void
}

export function appendFile(form: FormData, field: string, { name, type, bytes }: FormFile): void {
  const phoneForm: PhoneForm = form
  phoneForm.append(field, { name, type, bytes: async () => bytes })
}
