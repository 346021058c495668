import { Bold, Code, Italic, Link2, type LucideIcon, Strikethrough, Underline } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { PopoverAt } from '~/shared/ui/PopoverAt'
import { keepFocus } from '~/shared/writing/keepFocus'
import { LinkAddressField } from '~/shared/writing/LinkAddressField'
import type { MarkKind } from '~/modules/knowledge/wiki/text/formattedText'
import { textOf } from '~/modules/knowledge/wiki/page/blocks'
import { applyInlineFormat, formatText, isFormatted, type PageEditor, removeLink, writingPlace } from './pageEditor'

export type ChosenText = { id: string; from: number; to: number; place: DOMRect }

/** The text that is chosen in a block, and where it lies in the window. */
export function chosenText(): ChosenText | undefined {
  const place = writingPlace()
  const selection = document.getSelection()
  if (!place || !selection?.rangeCount || place.from === place.to || document.activeElement !== place.field)
    return undefined
  return { id: place.id, from: place.from, to: place.to, place: selection.getRangeAt(0).getBoundingClientRect() }
}

type ToolProps = {
  icon: LucideIcon
  label: string
  shortcut?: string
  onClick: () => void
  active?: boolean
  disabled?: boolean
}

/** A button that acts on the text: the focus stays there. */
export const ToolbarButton = ({ active, ...button }: ToolProps) => (
  <IconButton size="sm" aria-pressed={active} {...button} {...keepFocus} />
)

export function useFormatTools(): { kind: MarkKind; icon: LucideIcon; label: string; shortcut?: string }[] {
  const { t } = useTranslation('writing')
  return [
    { kind: 'bold', icon: Bold, label: t('bold', 'Bold'), shortcut: '⌘B' },
    { kind: 'italic', icon: Italic, label: t('italic', 'Italic'), shortcut: '⌘I' },
    { kind: 'underline', icon: Underline, label: t('underline', 'Underline'), shortcut: '⌘U' },
    { kind: 'strikethrough', icon: Strikethrough, label: t('strike', 'Strikethrough'), shortcut: '⌘⇧S' },
    { kind: 'code', icon: Code, label: t('kb:wiki.inlineCode', 'Code'), shortcut: '⌘E' },
  ]
}

/** The chosen text and where it lies in the window, as soon as nobody is still choosing. */
function useChosenText(): ChosenText | undefined {
  const [chosen, setChosen] = useState<ChosenText>()
  const read = useEffectEvent((isPressed: boolean) => setChosen(isPressed ? undefined : chosenText()))
  useEffect(() => {
    const listening = new AbortController()
    const { signal } = listening
    let isPressed = false
    const follow = () => read(isPressed)
    const press = (event: PointerEvent) => {
      isPressed =
        event.type === 'pointerdown' && event.target instanceof Element && event.target.closest('[data-text]') !== null
      requestAnimationFrame(follow)
    }
    document.addEventListener('pointerdown', press, { signal })
    document.addEventListener('pointerup', press, { signal })
    document.addEventListener('selectionchange', follow, { signal })
    document.addEventListener('scroll', follow, { signal, capture: true, passive: true })
    return () => listening.abort()
  }, [])
  return chosen
}

type Props = {
  editor: PageEditor
  /** On phones the tools stand above the keyboard. */
  isBar: boolean
  /** The text that is to become a link. */
  linking: ChosenText | undefined
  onLink: (chosen: ChosenText | undefined) => void
}

/** What can be done with the chosen text, above it. */
export function SelectionTools({ editor, isBar, linking, onLink }: Props) {
  const { t } = useTranslation('writing')
  const tools = useFormatTools()
  const chosen = useChosenText()
  if (linking) return <LinkTools editor={editor} chosen={linking} onDone={() => onLink(undefined)} />
  if (!chosen || isBar) return null
  return (
    <PopoverAt place={chosen.place} side="top">
      {tools.map(({ kind, ...tool }) => (
        <ToolbarButton
          key={kind}
          {...tool}
          active={isFormatted(editor.page, chosen, kind)}
          onClick={() => applyInlineFormat(editor, kind)}
        />
      ))}
      <ToolbarButton
        icon={Link2}
        label={t('link', 'Link')}
        shortcut="⌘K"
        active={isFormatted(editor.page, chosen, 'link')}
        onClick={() => onLink(chosen)}
      />
    </PopoverAt>
  )
}

type LinkProps = { editor: PageEditor; chosen: ChosenText; onDone: () => void }

function LinkTools({ editor: { page }, chosen, onDone }: LinkProps) {
  const block = page.block(chosen.id)
  const present =
    block &&
    textOf(block).marks?.find(({ kind, from, to }) => kind === 'link' && from <= chosen.from && to >= chosen.to)
  const goBack = () => {
    page.caretWish.set({ id: chosen.id, from: chosen.from, to: chosen.to })
    onDone()
  }
  return (
    <PopoverAt place={chosen.place} side="top">
      <LinkAddressField
        present={present?.link}
        onApply={(address) => {
          formatText(page, chosen, 'link', address)
          onDone()
        }}
        onRemove={() => {
          removeLink(page, chosen)
          goBack()
        }}
        onCancel={goBack}
        onLeave={onDone}
      />
    </PopoverAt>
  )
}
