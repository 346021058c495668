import { inSentence } from '~/packages/core/languages/inSentence'
import { CircleCheck, CircleDashed, Copy, RotateCw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isDnsRecordVerified, type DnsRecord, type MailDomain } from './mailDomains'
import { Button } from '~/shared/ui/Button'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { writeMoment } from '~/shared/ui/times'
import { copyRecordValue } from './copyRecordValue'
import { DnsGuide } from './DnsGuide'
import { DomainStatusBadge } from './DomainStatusBadge'

type Props = {
  domain: MailDomain
  isChecking: boolean
  isRemoving: boolean
  onCheck: () => void
  onRemove: () => void
}

/** A domain with its state, and the records that its owner copies to where the domain is managed. */
export function DomainCard({ domain, isChecking, isRemoving, onCheck, onRemove }: Props) {
  const { t, i18n } = useTranslation('ui-settings')
  const [isAsking, ask] = useState(false)
  const { domain: name, status, dns_records: records, checked_at } = domain
  return (
    <section aria-label={name} className="rounded-lg border bg-card">
      <header className="flex flex-wrap items-center gap-x-3 gap-y-2 border-b px-4 py-3">
        <h2 className="min-w-0 text-sm font-semibold wrap-anywhere">{name}</h2>
        <DomainStatusBadge status={status} />
        <span className="ms-auto flex gap-1">
          <Button size="sm" icon={RotateCw} loading={isChecking} onClick={onCheck}>
            {t('domains.check', 'Check again')}
          </Button>
          <MoreMenu
            name={name}
            size="sm"
            entries={[
              { label: t('domains.remove', 'Remove domain'), icon: Trash2, danger: true, onSelect: () => ask(true) },
            ]}
          />
        </span>
      </header>
      <p className="px-4 pt-3 text-xs text-muted-foreground">
        {status === 'verified'
          ? t('domains.good', 'Email from this domain is trusted. Leave the records where they are.')
          : status === 'failed'
            ? t(
                'domains.wrong',
                'At least one of these records says something else. Correct it where you manage the domain.',
              )
            : t(
                'domains.publish',
                'Add these records where you manage the domain. It can take a few hours until they are seen.',
              )}
        {checked_at &&
          ` ${t('domains.checkedAt', 'Last checked {{time}}.', { time: writeMoment(checked_at, i18n.language) })}`}
      </p>
      {status !== 'verified' && <DnsGuide />}
      <ul className="divide-y px-4">
        {records.map((record) => (
          <RecordRow
            key={`${record.type} ${record.name}`}
            record={record}
            isGood={isDnsRecordVerified(domain, record)}
            hasFailed={status === 'failed' && record.type !== 'MX'}
          />
        ))}
      </ul>
      {isAsking && (
        <ConfirmDialog
          title={t('domains.removeTitle', 'Remove {{name}}?', { name })}
          text={t(
            'domains.removeText',
            'Email can no longer be sent from this domain. Adding it again makes new records.',
          )}
          action={t('domains.removeAction', 'Remove')}
          loading={isRemoving}
          onConfirm={onRemove}
          onClose={() => ask(false)}
        />
      )}
    </section>
  )
}

type RowProps = { record: DnsRecord; isGood: boolean; hasFailed: boolean }

function RecordRow({ record: { type, name, value, purpose }, isGood, hasFailed }: RowProps) {
  const { t } = useTranslation('ui-settings')
  const Mark = isGood ? CircleCheck : CircleDashed
  const state = isGood
    ? t('domains.found', 'found')
    : hasFailed
      ? t('domains.differs', 'missing or different')
      : t('domains.notFound', 'not found yet')
  const parts = [
    { label: t('domains.recordName', 'Name'), text: name },
    { label: t('domains.recordValue', 'Value'), text: value },
    // Most pages ask for it in a field of its own. Any number does where there is one server.
    ...(type === 'MX' ? [{ label: t('domains.recordPriority', 'Priority'), text: '10' }] : []),
  ]
  return (
    <li className="py-3">
      <p className="flex items-center gap-2 text-sm font-medium">
        <Mark size={14} aria-hidden className={isGood ? 'text-green-text' : 'text-subtle-foreground'} />
        {purpose ?? type}
        <span className="text-xs font-normal text-muted-foreground">
          {type} · {state}
        </span>
      </p>
      {type === 'MX' && !isGood && (
        <p className="mt-1 text-xs text-muted-foreground">
          {t(
            'domains.receive',
            'With this record, all email to this domain arrives here. Until then, replies arrive where you read them now.',
          )}
        </p>
      )}
      {parts.map(({ label, text }) => (
        <div key={label} className="mt-1 flex min-h-7 items-center gap-3 text-xs">
          <span className="w-12 shrink-0 text-muted-foreground">{label}</span>
          <span className="line-clamp-2 min-w-0 flex-1 font-mono wrap-anywhere">{text}</span>
          <IconButton
            size="sm"
            icon={Copy}
            label={t('domains.copy', 'Copy the {{part}} of {{record}}', {
              part: inSentence(label),
              record: purpose ?? type,
            })}
            onClick={() => void copyRecordValue(text, `${purpose ?? type} ${label.toLowerCase()}`)}
          />
        </div>
      ))}
    </li>
  )
}
