import { ArrowDown, ArrowUp, Mail, Trash2 } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lineOf } from '~/packages/core/markup/textOf'
import { FileDropArea } from '~/shared/files/FileDropArea'
import { classes } from '~/shared/ui/classes'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { hasContent } from '~/modules/marketing/campaigns/composer/mailBody'
import type { Step } from './sequences'
import { useSequenceWords } from './useSequenceWords'

type Props = {
  step: Step
  at: number
  isLast: boolean
  isChosen: boolean
  sent: number
  /** What is wrong with it, after somebody has tried to activate. */
  problem?: string
  /** By which it is carried. */
  handle: (element: Element | null) => void
  onChoose: (isWriting: boolean) => void
  onMove: (by: number) => void
  onRemove: () => void
  onFiles: (files: File[]) => void
  disabled: boolean
}

/** One mail, by its name and first words. Alt with the arrows moves it. */
export function StepCard({ step, at, isLast, isChosen, sent, problem, handle, ...does }: Props) {
  const { t } = useTranslation('sequences')
  const { nameOf, number } = useSequenceWords()
  const { onChoose, onMove, onRemove, onFiles, disabled } = does
  const isWritten = hasContent(step.body)
  const moveByKeys = (event: KeyboardEvent) => {
    const by = { ArrowUp: -1, ArrowDown: 1 }[event.key]
    if (!event.altKey || !by || disabled) return
    event.preventDefault()
    onMove(by)
  }
  return (
    <FileDropArea isOn={!disabled} onFiles={onFiles}>
      <div
        className={classes(
          'relative flex items-center gap-3 rounded-md border bg-card py-3 ps-4 pe-2 shadow-xs hover:bg-muted',
          isChosen && 'outline-2 -outline-offset-1 outline-primary',
          problem && 'border-destructive',
        )}
      >
        <Mail size={16} className="shrink-0 text-muted-foreground" aria-hidden />
        <button
          ref={handle}
          type="button"
          data-step={step.id}
          aria-pressed={isChosen}
          aria-keyshortcuts="Alt+ArrowUp Alt+ArrowDown"
          onClick={({ detail: clicks }) => onChoose(clicks === 0)}
          onKeyDown={moveByKeys}
          className="min-w-0 flex-1 text-start text-sm after:absolute after:inset-0"
        >
          <span className="block truncate font-medium">{nameOf(step, at)}</span>
          {problem ? (
            <span className="block text-xs text-red-text">{problem}</span>
          ) : (
            <span className={classes('block truncate', isWritten ? 'text-muted-foreground' : 'text-amber-text')}>
              {isWritten ? excerpt(step) : t('notWritten', 'Not written yet')}
            </span>
          )}
        </button>
        {sent > 0 && (
          <span className="tnum shrink-0 text-xs text-muted-foreground">
            {t('sentCount', '{{number}} sent', { number: number(sent) })}
          </span>
        )}
        {!disabled && (
          <span className="relative">
            <MoreMenu
              name={nameOf(step, at)}
              size="sm"
              entries={[
                at > 0 && { label: t('moveUp', 'Move up'), icon: ArrowUp, onSelect: () => onMove(-1) },
                !isLast && { label: t('moveDown', 'Move down'), icon: ArrowDown, onSelect: () => onMove(1) },
                'line',
                { label: t('common:remove', 'Remove'), icon: Trash2, danger: true, onSelect: onRemove },
              ]}
            />
          </span>
        )}
      </div>
    </FileDropArea>
  )
}

const excerpt = ({ body, bodyFormat }: Step) =>
  (bodyFormat === 'html' ? lineOf(body) : body.replace(/\s+/g, ' ')).slice(0, 160)
