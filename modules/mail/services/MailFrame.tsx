import { useEffect, useRef } from 'react'

type Props = { title: string; document: string }

/**
 * Draws a mail in a frame of its own, where nothing runs and nothing is fetched that its policy does not admit. It is as
 * high as what it shows. Keys that are pressed in it count for the page.
 */
export function MailFrame({ title, document: source }: Props) {
  const frame = useRef<HTMLIFrameElement>(null)
  useEffect(() => {
    const element = frame.current
    if (!element) return
    let sizes: ResizeObserver | undefined
    const passOn = (event: KeyboardEvent) => {
      const { key, ctrlKey, metaKey, shiftKey, altKey } = event
      const again = new KeyboardEvent('keydown', {
        key,
        ctrlKey,
        metaKey,
        shiftKey,
        altKey,
        bubbles: true,
        cancelable: true,
      })
      if (element.dispatchEvent(again)) return
      event.preventDefault()
      // The next key may come while another mail is on its way into the frame.
      if (document.activeElement === element) window.focus()
    }
    const fit = () => {
      const inner = element.contentDocument
      if (!inner?.body) return
      inner.addEventListener('keydown', passOn)
      sizes?.disconnect()
      sizes = new ResizeObserver(() => {
        // A mail that is too wide has a bar below it to move it by.
        const bar = element.clientHeight - inner.documentElement.clientHeight
        element.style.height = `${Math.ceil(inner.body.getBoundingClientRect().height) + 1 + bar}px`
      })
      sizes.observe(inner.body)
    }
    element.addEventListener('load', fit)
    element.srcdoc = source
    return () => {
      element.removeEventListener('load', fit)
      sizes?.disconnect()
    }
  }, [source])
  return (
    <div className="dark:rounded-md dark:bg-white dark:p-4">
      <iframe
        ref={frame}
        title={title}
        sandbox="allow-same-origin allow-popups allow-popups-to-escape-sandbox"
        className="block h-16 w-full border-0 bg-white"
      />
    </div>
  )
}
