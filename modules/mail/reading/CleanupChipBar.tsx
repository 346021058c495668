/*
 * Draws a row of toggle buttons, one per chip with its count, and, once one is pressed, the
 * buttons that act on its messages. Which one is pressed is the parent's to remember: `active`
 * comes in, a press goes out through `onChoose`, and the row redraws from the new prop. Archiving
 * and rule making are handed out through callbacks in the same way, so this component keeps no
 * state of its own.
 */
import { Archive, Filter } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import type { CleanupChip } from './mail'

type Props = {
  chips: CleanupChip[]
  /** The key of the one whose messages alone are shown. */
  active?: string
  onChoose: (key: string | undefined) => void
  onArchive: (ids: string[]) => void
  /** Begins a rule that clears the same by itself. Left out where the person may make none. */
  onRule?: (chip: CleanupChip) => void
}

/** What can be cleared in one go: a chip shows only that, and archives all of it. */
export function CleanupChipBar({ chips, active, onChoose, onArchive, onRule }: Props) {
  const { t } = useTranslation('comms')
  if (chips.length === 0) return null
  // The count is the number of ids in the chip, so 12 ids of the kind `newsletter` read "12
  // newsletters" in the fallback text. A new kind needs an entry here, or its button stays without
  // words.
  const labelOf = ({ kind, emailIds: { length: count } }: CleanupChip) =>
    ({
      newsletter: t('chips.newsletters', '{{count}} newsletters', { count }),
      notification: t('chips.notifications', '{{count}} notifications', { count }),
      low_priority: t('chips.lowPriority', '{{count}} less important', { count }),
    })[kind]
  // A key that fits no chip, such as that of a chip that has just been cleared, leaves this
  // undefined: no button is pressed and the actions disappear. The comparisons below go by object
  // identity, which holds because `chosen` comes out of the same array.
  const chosen = chips.find(({ key }) => key === active)
  return (
    <div className="flex shrink-0 items-center gap-2 overflow-x-auto border-b px-4 py-2 [scrollbar-width:none]">
      {chips.map((chip) => (
        <button
          key={chip.key}
          type="button"
          aria-pressed={chip === chosen}
          onClick={() => onChoose(chip === chosen ? undefined : chip.key)}
          className={classes(
            'touch-target relative h-7 shrink-0 rounded-full border px-3 text-xs font-medium hover:bg-hover',
            'aria-pressed:border-primary aria-pressed:bg-primary-soft aria-pressed:text-primary-text',
          )}
        >
          {labelOf(chip)}
        </button>
      ))}
      {chosen && (
        <>
          <Button size="sm" icon={Archive} onClick={() => onArchive(chosen.emailIds)}>
            {t('chips.archiveAll', 'Archive all')}
          </Button>
          {onRule && chosen.ruleCategory && (
            <Button size="sm" icon={Filter} onClick={() => onRule(chosen)}>
              {t('mail.rules.make', 'Make a rule')}
            </Button>
          )}
          <Button size="sm" variant="ghost" onClick={() => onChoose(undefined)}>
            {t('mail.showAll', 'Show all')}
          </Button>
        </>
      )}
    </div>
  )
}
