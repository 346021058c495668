import { useEffect, useState, type ReactNode } from 'react'
import { createPortal } from 'react-dom'

/** Gives a document the looks of this one, and what is added to them later. */
function followLooks(page: Document): () => void {
  const taken = new WeakSet<Element>()
  const copy = () => {
    for (const sheet of document.querySelectorAll('style, link[rel="stylesheet"]')) {
      if (taken.has(sheet)) continue
      taken.add(sheet)
      page.head.append(page.importNode(sheet, true))
    }
    for (const { name, value } of document.documentElement.attributes) page.documentElement.setAttribute(name, value)
    page.body.className = document.body.className
  }
  copy()
  const observer = new MutationObserver(copy)
  observer.observe(document.head, { childList: true })
  observer.observe(document.documentElement, { attributes: true })
  return () => observer.disconnect()
}

type Props = {
  title: string
  /** Of the window that the page believes to be in. */
  width: number
  height: number
  scale: number
  children: ReactNode
}

/** Draws a page in a window of its own size. It follows at once what is typed beside it, and nothing in it can be pressed. */
export function PreviewFrame({ title, width, height, scale, children }: Props) {
  const [page, setPage] = useState<Document | null>(null)
  useEffect(() => (page ? followLooks(page) : undefined), [page])
  return (
    <div
      dir="ltr"
      className="overflow-hidden rounded-xl bg-background shadow-md"
      style={{ width: width * scale, height: height * scale }}
    >
      <iframe
        title={title}
        tabIndex={-1}
        srcDoc="<!doctype html><html><head></head><body></body></html>"
        onLoad={({ currentTarget }) => setPage(currentTarget.contentDocument)}
        className="block origin-top-left border-0"
        style={{ width, height, transform: `scale(${scale})` }}
      />
      {page && createPortal(<div inert>{children}</div>, page.body)}
    </div>
  )
}
