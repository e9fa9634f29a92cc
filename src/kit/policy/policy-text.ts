/**
 * A legal document in one language. Each section is a paragraph, whose items begin on lines of
 * their own; what stands between `**` is emphasised.
 */
export interface PolicyText {
  effective: string
  updated: { privacy: string; agreement: string }
  privacy: readonly string[]
  agreement: readonly string[]
}
