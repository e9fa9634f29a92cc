const GENERIC =
  /^(serif|sans-serif|monospace|cursive|fantasy|system-ui|ui-(serif|sans-serif|monospace|rounded))$/i

/** A font family as style sheets name it. Whatever somebody has typed, it stays one name. */
export function cssFamily(family: string): string {
  if (GENERIC.test(family)) return family
  const name = family.replace(
    /[^\w \u00a0-\uffff-]/g,
    (sign) => `\\${sign.charCodeAt(0).toString(16)} `,
  )
  return `"${name}"`
}
