import { useTranslation } from '~/packages/core/languages/useTranslation'
import { RecordLink } from '~/shared/ui/RecordLink'
import { Tag } from '~/shared/ui/Tag'
import { Tooltip } from '~/shared/ui/Tooltip'
import { readReason } from './intake'
import type { IntakeMail } from './intakeData'
import { useIntakeWords } from './useIntakeWords'

type Props = { row: Pick<IntakeMail, 'subject' | 'from_name' | 'from_address' | 'error'>; href: string }

/** A mail that was put away, with the reason. */
export function DismissedIntakeRow({ row, href }: Props) {
  const { t } = useTranslation('crm')
  const words = useIntakeWords()
  const { reason, detail } = readReason(row.error)
  const badge = (
    <Tag>{reason ? t(reason.key, reason.english) : t('salesIntake.inbox.reason.dismissed', 'Dismissed')}</Tag>
  )
  return (
    <span className="flex min-w-0 items-center gap-2">
      <span className="max-w-1/2 min-w-0 shrink-0 font-medium">
        <RecordLink name={words.subject(row)} href={href} hasMark={false} />
      </span>
      <span className="min-w-0 truncate text-muted-foreground">{words.sender(row)}</span>
      {detail ? (
        <Tooltip text={detail}>
          <button type="button" className="rounded-xs">
            {badge}
          </button>
        </Tooltip>
      ) : (
        badge
      )}
    </span>
  )
}
