/*
 * Shows why a file needs a decision and offers the answers: keep it, keep it until a chosen day,
 * archive it, mark it as obsolete or leave it for later. Each answer except the last goes through
 * one function, which sends the change and moves the queue on. Buttons and keyboard shortcuts call
 * the same handlers.
 */
import { Archive, Check, Lock } from 'lucide-react'
import { LifecycleStateBadge } from '~/modules/files/services/LifecycleStateBadge'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { useFileChanges } from '~/modules/files/services/useFileChanges'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Day } from '~/shared/ui/Day'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { useShortcut } from '~/shared/ui/useShortcut'
import { useToday } from '~/shared/ui/useToday'
import type { ReviewProps } from './reviewProps'

/** Asks what becomes of a file that is outdated or about to end. */
export function LifecycleForm({ file, next, skip }: ReviewProps) {
  const { t } = useTranslation('tidy')
  const { isAdmin } = useUserRole()
  const { change } = useFileChanges()
  const today = useToday()
  // Sends the change and goes on without waiting for the server. The queue gets the same fields
  // that were sent, so the file stays hidden while it still has them and returns when one is set
  // back. Choosing a day in the date picker also comes through here, with the state set to active,
  // while an emptied picker decides nothing.
  const decide = (title: string, changes: Partial<LibraryFile>) => {
    change.mutate({ changes: [{ id: file.id, ...changes }], title })
    next(changes)
  }
  // Clears the last day along with the state. A file kept with its old day in the past would still
  // read as ended here.
  const keep = () => decide(t('kept', 'File kept'), { state: 'active', expires_on: null })
  // Touches the state alone, so the last day stays on the file.
  const archive = () => decide(t('archived', 'File archived'), { state: 'archived' })
  const lock = () => decide(t('lockedAway', 'File marked as obsolete'), { state: 'obsolete' })
  useShortcut('K', keep)
  useShortcut('A', archive)
  // The hook has to run on every render, so the check sits inside the handler. It matches the
  // button, which is drawn for administrators only.
  useShortcut('O', () => isAdmin && lock())
  const { expires_on: end } = file
  // The order matters: an outdated file is described as such even when its day has passed too. A
  // last day that is today has not passed yet, because only an earlier one counts as ended, so it
  // gets the wording for a day that is near.
  const reason =
    file.state === 'outdated'
      ? t('isOutdated', 'It is marked as outdated. Is it still of use?')
      : end && end < today
        ? t('hasEnded', 'Its last day has passed. May it still be used?')
        : t('willEnd', 'Its last day is near. What should happen then?')
  return (
    <div className="grid gap-4">
      <div>
        <h2 className="heading truncate text-lg">{file.title || file.name}</h2>
        <p className="text-sm text-muted-foreground">{reason}</p>
      </div>
      <PropertyList>
        <Property
          label={t('files:stateName', 'State')}
          value={file.state}
          show={(state) => (state === 'active' ? t('inUse', 'In use') : <LifecycleStateBadge state={state} />)}
        />
        <Property label={t('files:addedBy', 'Added by')} value={file.user_id} show={(id) => id && <Person id={id} />} />
        <Property label={t('changedLast', 'Changed')} value={file.updated_at} show={(at) => <Day value={at} />} />
      </PropertyList>
      <DatePicker
        label={t('files:lastDay', 'Use until')}
        value={end}
        min={today}
        onChange={(day) =>
          day && decide(t('keptUntil', 'File kept until that day'), { state: 'active', expires_on: day })
        }
      />
      <div className="grid gap-2">
        <Button variant="primary" icon={Check} onClick={keep}>
          {t('keep', 'Keep')}
        </Button>
        <Button icon={Archive} onClick={archive}>
          {t('archive', 'Archive')}
        </Button>
        {isAdmin && (
          <Button icon={Lock} onClick={lock}>
            {t('obsolete', 'Mark as obsolete')}
          </Button>
        )}
        <Button variant="ghost" onClick={skip}>
          {t('decideLater', 'Decide later')}
        </Button>
      </div>
    </div>
  )
}
