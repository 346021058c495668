import {
  BadgePercent,
  CalendarHeart,
  Contrast,
  type LucideIcon,
  Megaphone,
  Palette,
  PenLine,
  Sparkles,
  SpellCheck,
  Utensils,
} from 'lucide-react'
import { useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Beginning = [icon: LucideIcon, words: string]

/** What can be asked for, as it fits the open page. */
function useBeginnings(): Beginning[] {
  const { t } = useTranslation('editor')
  const { elements, canvasWidth: width, canvasHeight: height } = useCanvasEditorState()
  if (elements.length > 0) {
    return [
      [PenLine, t('beginnings.headline', 'Write a better headline')],
      [Palette, t('beginnings.background', 'Give the page a warmer background')],
      [Contrast, t('beginnings.readable', 'Make all texts easier to read')],
      [SpellCheck, t('beginnings.spelling', 'Correct the spelling')],
    ]
  }
  if (width > height * 1.2) {
    return [
      [Megaphone, t('beginnings.slide', 'Title slide for our next meeting')],
      [Sparkles, t('beginnings.product', 'Slide about our newest product')],
      [BadgePercent, t('beginnings.banner', 'Banner for our sale')],
      [CalendarHeart, t('beginnings.invitation', 'Invitation to an open day')],
    ]
  }
  return [
    [Megaphone, t('beginnings.poster', 'Poster for our next event')],
    [Utensils, t('beginnings.menu', 'Menu for an evening with friends')],
    [BadgePercent, t('beginnings.offer', 'Post about this week’s offer')],
    [CalendarHeart, t('beginnings.invitation', 'Invitation to an open day')],
  ]
}

export function Beginnings({ onAsk }: { onAsk: (request: string) => void }) {
  return (
    <ul className="divide-y border-t">
      {useBeginnings().map(([Icon, words]) => (
        <li key={words}>
          <button
            type="button"
            onClick={() => onAsk(words)}
            className="flex min-h-11 w-full items-center gap-3 py-2 text-start text-sm hover:text-primary-text"
          >
            <Icon size={16} aria-hidden className="shrink-0 text-muted-foreground" />
            {words}
          </button>
        </li>
      ))}
    </ul>
  )
}
