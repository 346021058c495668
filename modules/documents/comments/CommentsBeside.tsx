import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignComment } from '~/modules/create/services/comments/designComment'
import { MentionForm } from '~/modules/create/services/comments/MentionForm'
import { Thread } from '~/modules/create/services/comments/ProjectComments'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { textStateOf } from '~/shared/writing/editor/textState'
import { keepFocus } from '~/shared/writing/keepFocus'
import { NewComment } from './NewComment'
import { useCommentAction } from './useCommentAction'
import { useDocumentComments } from './useDocumentComments'

const gap = 8

/** The comments on a document, each beside the words that it is about. */
export function CommentsBeside() {
  const { t } = useTranslation('review')
  const { editor, discussion, isReadOnly } = useDocumentEditor()
  const { label, ...begin } = useCommentAction()
  const { selected, asked } = useObservable(discussion)
  const comments = useDocumentComments()
  const [showsResolved, setShowsResolved] = useState(false)
  const column = useRef<HTMLDivElement>(null)
  const isSelected = ({ id, elementId }: DesignComment) => selected !== undefined && [id, elementId].includes(selected)
  const shown = comments.threads.filter((thread) => !thread.resolved || showsResolved)
  const resolved = comments.threads.filter((thread) => thread.resolved).length

  /** As near to their words as the others leave room for; the open one exactly there. */
  const arrange = useEffectEvent(() => {
    const { current } = column
    if (!current?.querySelector('[data-card]')) return
    const { top } = current.getBoundingClientRect()
    const placeOf = ({ dataset }: HTMLElement) => {
      if (dataset.position) return editor.view.coordsAtPos(Number(dataset.position)).top - top
      const words =
        dataset.passage && editor.view.dom.querySelector(`[data-passage-id='${CSS.escape(dataset.passage)}']`)
      return words ? words.getBoundingClientRect().top - top : 0
    }
    const cards = [...current.querySelectorAll<HTMLElement>('[data-card]')]
      .map((card) => ({ card, top: placeOf(card), height: card.offsetHeight + gap }))
      .toSorted((one, other) => one.top - other.top)
    const open = Math.max(
      0,
      cards.findIndex(({ card }) => card.dataset.card === 'open'),
    )
    let edge = resolved > 0 && open === 0 ? 32 : 0
    for (const place of cards.slice(open)) {
      place.top = Math.max(place.top, edge)
      edge = place.top + place.height
    }
    edge = cards[open]?.top ?? 0
    for (const place of cards.slice(0, open).toReversed()) {
      place.top = Math.min(place.top, edge - place.height)
      edge = place.top
    }
    for (const { card, top: place } of cards) card.style.top = `${place}px`
  })
  useEffect(() => {
    arrange()
    const resizing = new ResizeObserver(() => arrange())
    for (const card of column.current?.querySelectorAll('[data-card]') ?? []) resizing.observe(card)
    return () => resizing.disconnect()
  })
  useEffect(() => {
    const stops = [
      textStateOf(editor).subscribe(() => arrange()),
      editor.storage.pageBreakSpacer.pages.subscribe(() => requestAnimationFrame(() => arrange())),
    ]
    return () => stops.forEach((stop) => stop())
  }, [editor])

  const card = 'absolute inset-x-0 rounded-lg border bg-card text-foreground shadow-xs transition-[top] duration-fast'
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- a press here is none beside the text
    <div
      ref={column}
      className="relative w-64 shrink-0"
      onMouseDown={(event) => event.stopPropagation()}
      onDoubleClick={(event) => event.stopPropagation()}
    >
      {resolved > 0 && (
        <Button size="xs" variant="ghost" aria-pressed={showsResolved} onClick={() => setShowsResolved(!showsResolved)}>
          {showsResolved
            ? t('sharing:comments.hideResolved', 'Hide resolved')
            : t('sharing:comments.showResolved', 'Show resolved ({{count}})', { count: resolved })}
        </Button>
      )}
      {asked && (
        <div data-card="open" data-position={asked.from} className={classes(card, 'z-10 shadow-md')}>
          <NewComment key={`${asked.from} ${asked.to}`} asked={asked} comments={comments} />
        </div>
      )}
      {/* Whoever may not mark words in the text says something about all of it. */}
      {isReadOnly && (
        <div data-card="" className={classes(card, 'p-3')}>
          <MentionForm
            label={t('writeComment', 'Write a comment')}
            draftOf={comments.projectId}
            onSend={(content) => comments.add(content)}
          />
        </div>
      )}
      {shown.map((thread) => (
        <ul
          key={thread.id}
          data-card={!asked && isSelected(thread) ? 'open' : ''}
          data-passage={thread.elementId}
          className={classes(card, 'overflow-hidden', isSelected(thread) && 'z-10 shadow-md')}
        >
          <Thread
            thread={thread}
            comments={comments}
            isSelected={isSelected(thread)}
            onSelect={() => discussion.set({ isOpen: true, selected: thread.id })}
          />
        </ul>
      ))}
      {shown.length === 0 && !asked && !isReadOnly && (
        <div className="grid justify-items-start gap-3 pt-2 text-sm text-muted-foreground">
          <p>{t('noComments', 'No open comments. Choose some words and press “Comment”.')}</p>
          <Button size="sm" {...begin} {...keepFocus}>
            {label}
          </Button>
        </div>
      )}
    </div>
  )
}
