export function dressPage(language: string, background: string): void {
  // The language decides which form of a Chinese character the browser draws.
  document.documentElement.lang = language
  document.documentElement.style.background = background
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', background)
}
