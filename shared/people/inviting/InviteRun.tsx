import { useTranslation } from '~/packages/core/languages/useTranslation'
import { RefusedLines } from '~/shared/records/RefusedLines'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import type { BulkInvites, Uninvited } from './bulkInvites'

type Props = { run: BulkInvites; onAgain: (people: Uninvited['person'][]) => void; onClose: () => void }

/** How far many invitations are, and who could not be invited. */
export function InviteRun({ run, onAgain, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const { status, total, sent, failed } = run
  const isDone = status === 'done'
  const again = failed.filter(({ reason }) => reason !== 'member').map(({ person }) => person)
  const reasons: Record<string, string> = {
    member: t('team.invite.isMember', 'Already on the team'),
    offline: t('team.invite.isOffline', 'No connection'),
    limit: t('team.invite.isOverLimit', 'Limit reached, try again later'),
  }
  return (
    <section
      aria-label={t('team.invite.progress', 'Progress of the invitations')}
      className="grid grid-cols-1 gap-3 rounded-lg border p-4"
    >
      <output className="block text-sm font-medium">
        {t('team.invite.sentOf', '{{sent}} of {{total}} invited', { sent, total })}
      </output>
      {!isDone && (
        <Progress
          label={t('team.invite.progress', 'Progress of the invitations')}
          value={(sent + failed.length) / total}
        />
      )}
      {failed.length > 0 && (
        <RefusedLines
          title={t('team.invite.notInvited', 'Not invited')}
          lines={failed.map(({ person, reason }, index) => ({
            line: index + 1,
            name: person.email,
            reason: reasons[reason] ?? reason,
          }))}
          placeOf={() => ''}
        />
      )}
      {isDone && (
        <div className="flex gap-2">
          {again.length > 0 && (
            <Button size="sm" onClick={() => onAgain(again)}>
              {t('team.invite.again', 'Send again')}
            </Button>
          )}
          <Button size="sm" variant="ghost" onClick={onClose}>
            {t('common:done', 'Done')}
          </Button>
        </div>
      )}
    </section>
  )
}
