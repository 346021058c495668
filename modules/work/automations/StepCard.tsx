/*
 * Draws one step of an automation as a card that opens, moves, copies and removes it through the
 * shared `builder`. `StepFace` words the step and picks its icon; `StepCard` adds the controls
 * around it. Dragging starts here but the landing places are in `StepColumn`, while keys and menu
 * call `builder.move` directly. Both ways count places as the gaps between steps, not as the steps
 * themselves.
 */
import { useDraggable } from '@dnd-kit/react'
import { ArrowDown, ArrowUp, CircleAlert, Copy, Trash2 } from 'lucide-react'
import { createElement, useEffect, useRef, type KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WorkflowNode } from '~/packages/core/automations/workflowNode'
import { classes } from '~/shared/ui/classes'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { mainLane } from './lanes'
import type { Builder } from './StepColumn'
import { stepIcon } from './stepKinds'

type Props = { builder: Builder; node: WorkflowNode; laneId: string; place: number; isLast: boolean }

/**
 * Types without an entry are drawn in the neutral tone.
 */
const tones: Partial<Record<WorkflowNode['type'], Tone>> = {
  trigger: 'amber',
  action: 'blue',
  ai_decision: 'purple',
  ai_agent: 'purple',
}

/**
 * Asks for three parts of the builder only, so a face can be drawn where no full builder exists.
 */
type FaceProps = { builder: Pick<Builder, 'catalogue' | 'words' | 'fields'>; node: WorkflowNode }

/** What a step does, and with what. */
export function StepFace({ builder, node }: FaceProps) {
  const { title, detail } = builder.words.describe(node, builder.fields)
  const icon = stepIcon(node, builder.catalogue.find(node.category)?.icon)
  return (
    <>
      <span
        className={classes(
          'flex size-8 shrink-0 items-center justify-center rounded-md',
          toneClasses[tones[node.type] ?? 'neutral'].soft,
        )}
      >
        {createElement(icon, { size: 16, 'aria-hidden': true })}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate text-sm font-medium">{title}</span>
        {detail && <span className="block truncate text-xs text-muted-foreground">{detail}</span>}
      </span>
    </>
  )
}

/** A step in plain words. It is opened by a click, and moved by dragging, by Alt and the arrows or by its menu. */
export function StepCard({ builder, node, laneId, place, isLast }: Props) {
  const { t } = useTranslation('automations')
  const isTrigger = node.type === 'trigger'
  // The trigger keeps its place at the head of the main lane, so dragging, keys, moving and
  // duplicating are all closed to it.
  const canMove = builder.canEdit && !isTrigger
  const button = useRef<HTMLButtonElement>(null)
  // Only the button is the draggable element; the menu beside it lies outside.
  const { isDragging } = useDraggable({ id: node.id, element: button, disabled: !canMove })
  const { title } = builder.words.describe(node, builder.fields)
  const isOpen = builder.openId === node.id
  // A new one may lie below the bar that saves.
  useEffect(() => {
    // `nearest` scrolls no further than needed, so a card already in full view stays where it is.
    if (isOpen) button.current?.scrollIntoView({ block: 'nearest' })
  }, [isOpen])
  const hasProblem = builder.problems.some(({ nodeId }) => nodeId === node.id)
  // In the main lane place 0 belongs to the trigger, so a step at place 1 cannot rise and one at 2
  // can. A branch has no trigger, so there place 1 can rise to 0.
  const canRise = canMove && place > (laneId === mainLane ? 1 : 0)
  const canSink = canMove && !isLast
  const rise = () => builder.move(node.id, laneId, place - 1)
  // Gap n lies above step n. For a step at place 1, gap 2 is its own lower edge and would change
  // nothing; gap 3 lies below the next step, hence plus 2. Rising needs only minus 1, as that gap
  // is already above the previous step.
  const sink = () => builder.move(node.id, laneId, place + 2)
  const press = (event: KeyboardEvent) => {
    if (event.altKey && event.key === 'ArrowUp' && canRise) rise()
    else if (event.altKey && event.key === 'ArrowDown' && canSink) sink()
    else return
    // Reached only when the step has moved; all other keys keep their usual effect, such as Enter
    // opening the card.
    event.preventDefault()
  }
  // A click on the open card closes it again by passing undefined. The menu offers the same moves
  // as the keys under the same conditions, and `isLast` on a trigger means that no step follows
  // it.
  return (
    <div
      className={classes(
        'flex items-center rounded-lg border bg-card shadow-xs transition-colors duration-fast',
        isOpen ? 'border-primary ring-2 ring-ring/20' : 'hover:border-input',
        isDragging && 'opacity-35',
      )}
    >
      <button
        ref={button}
        type="button"
        data-step={node.id}
        aria-expanded={isOpen}
        aria-keyshortcuts={canMove ? 'Alt+ArrowUp Alt+ArrowDown' : undefined}
        onClick={() => builder.open(isOpen ? undefined : node.id)}
        onKeyDown={press}
        className="flex min-w-0 flex-1 scroll-my-28 items-center gap-3 rounded-lg px-3 py-2.5 text-start"
      >
        <StepFace builder={builder} node={node} />
        {hasProblem && (
          <CircleAlert
            size={16}
            className="shrink-0 text-orange-text"
            aria-label={t('unfinished', 'Something is missing')}
          />
        )}
      </button>
      {builder.canEdit && (
        <span className="pe-2">
          <MoreMenu
            name={title}
            size="sm"
            entries={[
              canRise && { label: t('moveUp', 'Move up'), icon: ArrowUp, shortcut: '⌥↑', onSelect: rise },
              canSink && { label: t('moveDown', 'Move down'), icon: ArrowDown, shortcut: '⌥↓', onSelect: sink },
              canMove && { label: t('duplicate', 'Duplicate'), icon: Copy, onSelect: () => builder.copy(node) },
              'line',
              // A trigger with steps below it is changed, not removed.
              (!isTrigger || isLast) && {
                label: t('common:remove', 'Remove'),
                icon: Trash2,
                danger: true,
                onSelect: () => builder.remove(node.id),
              },
            ]}
          />
        </span>
      )}
    </div>
  )
}
