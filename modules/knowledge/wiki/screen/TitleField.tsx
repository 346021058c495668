import { type KeyboardEvent, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import type { OpenPage } from '~/modules/knowledge/wiki/page/openPage'
import { unnamed } from '~/modules/knowledge/wiki/pages'
import { isAtEdge } from '~/modules/knowledge/wiki/text/caret'

export const titleFieldId = 'wiki-page-title'

/** The name of a page, written in its place. Enter goes on in the text. */
export function TitleField({ page, isNew, onLeave }: { page: OpenPage; isNew: boolean; onLeave: () => void }) {
  const { t } = useTranslation('kb')
  const field = useRef<HTMLDivElement>(null)
  const stored = useObservable(page.title)
  const [isTyped, setTyped] = useState(false)
  // What every new page is called is no beginning of a name.
  const title = !isTyped && stored === unnamed ? '' : stored
  useLayoutEffect(() => {
    if (field.current && field.current.textContent !== title) field.current.textContent = title
  }, [title])
  // A new page wants a name first.
  useEffect(() => {
    if (!isNew || !field.current) return
    field.current.focus()
    document.getSelection()?.selectAllChildren(field.current)
  }, [isNew])
  const press = (event: KeyboardEvent<HTMLElement>) => {
    const isDown = event.key === 'ArrowDown' && isAtEdge(event.currentTarget, 'bottom')
    if (event.nativeEvent.isComposing || (event.key !== 'Enter' && !isDown)) return
    event.preventDefault()
    onLeave()
  }
  return (
    <h1 className="heading text-3xl wrap-anywhere">
      <div
        ref={field}
        id={titleFieldId}
        // A long title takes as many lines as it needs.
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
        role="textbox"
        tabIndex={0}
        aria-label={t('wiki.pageTitle', 'Title')}
        contentEditable="plaintext-only"
        suppressContentEditableWarning
        data-hint={title === '' ? t('wiki.untitled', 'Untitled') : undefined}
        onKeyDown={press}
        onInput={(event) => {
          setTyped(true)
          page.setTitle((event.currentTarget.textContent ?? '').replaceAll('\n', ' '))
        }}
        className="[text-align:-webkit-match-parent] [text-align:match-parent] outline-none [unicode-bidi:plaintext] data-hint:before:pointer-events-none data-hint:before:float-left data-hint:before:h-0 data-hint:before:text-subtle-foreground data-hint:before:content-[attr(data-hint)]"
      />
    </h1>
  )
}
