const easings = {
  linear: (progress: number) => progress,
  easeInOutCubic: (progress: number) =>
    progress < 0.5 ? 4 * progress ** 3 : 1 - (2 - 2 * progress) ** 3 / 2,
}

/** Scrolls `container` until `element` stands at its top, or as near as it can come. */
export function animateScrollTo(
  element: HTMLElement,
  container: HTMLElement,
  duration = 200,
  easing: keyof typeof easings = 'linear',
  onDone?: () => void,
): void {
  const from = container.scrollTop
  const begun = performance.now()
  const step = (now: number) => {
    const progress = Math.min(1, Math.max(0, (now - begun) / duration))
    // What comes into view on the way may take more room than was thought.
    const way = element.offsetTop - from
    container.scrollTop = from + Math.ceil(easings[easing](progress) * way)
    if (progress < 1) requestAnimationFrame(step)
    else onDone?.()
  }
  requestAnimationFrame(step)
}
