/** Once the screen has drawn, or soon where there is no screen (and in pages out of sight). */
export function nextFrame(work: () => void): void {
  let done = false
  const once = () => {
    if (done) return
    done = true
    clearTimeout(timer)
    work()
  }
  const timer = setTimeout(once, 50)
  if (typeof requestAnimationFrame === 'function') requestAnimationFrame(once)
  else setTimeout(once, 0)
}
