import { type KeyboardEvent as KeyPress, useEffect, useState } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { renderMentionNode } from '~/shared/people/renderMentionNode'

type Named = {
  /** As it stands in the text. */
  name: HTMLElement
  place: DOMRect
  /** Somebody wants to know now, and has not just come by. */
  isPressed: boolean
}

const focus = (name: HTMLElement) => (name.querySelector<HTMLElement>('[tabindex]') ?? name).focus()

/**
 * Who the colleagues are that the text names, for those who read it: over the name at which somebody points, or which they press,
 * lies one that opens a card. To be drawn after the text.
 */
export function NameCards() {
  const { editor, isGuest } = useDocumentEditor()
  const [named, setNamed] = useState<Named>()
  useEffect(() => {
    // Whoever was let in to this one document has no colleagues here.
    if (isGuest) return undefined
    const listening = new AbortController()
    const { signal } = listening
    const meet = (event: Event) => {
      const name = event.target instanceof Element && event.target.closest<HTMLElement>('[data-mention]')
      const isMeant = event instanceof KeyboardEvent ? event.key === 'Enter' || event.key === ' ' : true
      if (!name || !isMeant || editor.isEditable) return
      if (event instanceof KeyboardEvent) event.preventDefault()
      setNamed({ name, place: name.getBoundingClientRect(), isPressed: event.type !== 'mouseover' })
    }
    for (const kind of ['mouseover', 'click', 'keydown']) editor.view.dom.addEventListener(kind, meet, { signal })
    const leave = () => setNamed(undefined)
    document.addEventListener('scroll', leave, { signal, capture: true, passive: true })
    window.addEventListener('resize', leave, { signal })
    return () => listening.abort()
  }, [editor, isGuest])
  if (!named) return null
  const { name, place, isPressed } = named
  /** The way of the keyboard goes on in the text. */
  const press = ({ key }: KeyPress) => {
    if (key !== 'Escape' && key !== 'Tab') return
    focus(name)
    setNamed(undefined)
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the keys belong to the button within
    <span
      key={`${place.x} ${place.y}`}
      ref={(over) => {
        if (isPressed) over?.querySelector('button')?.focus({ preventScroll: true })
      }}
      onKeyDown={press}
      style={{ top: place.top, left: place.left, width: place.width, height: place.height }}
      className="fixed [&>button]:block [&>button]:size-full [&>button]:overflow-hidden [&>button]:bg-transparent! [&>button]:text-transparent!"
    >
      {renderMentionNode(name, 'name')}
    </span>
  )
}
