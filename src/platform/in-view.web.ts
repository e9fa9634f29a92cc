/** Within half a window of what is on screen, also inside of what scrolls by itself. */
const NEAR = { rootMargin: '50%', scrollMargin: '50%' }

const reports = new WeakMap<Element, () => void>()
let watcher: IntersectionObserver | undefined

function startWatcher(): IntersectionObserver {
  return new IntersectionObserver((entries, observer) => {
    for (const { isIntersecting, target } of entries) {
      if (!isIntersecting) continue
      observer.unobserve(target)
      reports.get(target)?.()
    }
  }, NEAR)
}

/** Reports once when a view comes near. */
export function onceInView(view: unknown, report: () => void): () => void {
  if (!(view instanceof Element)) throw new TypeError('only elements come into view')
  watcher ??= startWatcher()
  const observer = watcher
  reports.set(view, report)
  observer.observe(view)
  return () => observer.unobserve(view)
}
