/** The middle of a wide window, in which forms and lists of rows stay. */
export const column = { width: '100%', maxWidth: 720, alignSelf: 'center' } as const

/** A row of a group: of settings, of a form, of choices. */
export const groupRow = {
  minHeight: 52,
  flexDirection: 'row',
  alignItems: 'center',
  gap: 12,
  paddingHorizontal: 16,
} as const
