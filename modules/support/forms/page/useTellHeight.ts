import { useEffect, type RefObject } from 'react'

/** Tells the page that frames this one how high it is, so that it stands there without a scroll bar. */
export function useTellHeight(content: RefObject<HTMLElement | null>, slug: string, isFramed: boolean): void {
  useEffect(() => {
    const element = content.current
    if (!element || !isFramed || window.parent === window) return undefined
    let told = 0
    const tell = () => {
      const height = Math.ceil(element.getBoundingClientRect().height)
      // The height of a form is no secret, and it may stand on any website.
      if (height !== told) window.parent.postMessage({ type: 'AF_FORM_RESIZE', slug, height }, '*')
      told = height
    }
    const observer = new ResizeObserver(tell)
    observer.observe(element)
    tell()
    return () => observer.disconnect()
  }, [content, slug, isFramed])
}
