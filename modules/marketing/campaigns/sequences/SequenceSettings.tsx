import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { sendersQuery } from '~/modules/growth/services/sendersQuery'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { useContactSegments } from '~/modules/growth/services/useContactSegments'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { nextPart } from '~/packages/core/boot/promptPart'
import { WayTo } from '~/shared/nav/WayTo'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import type { Sequence } from './sequences'

const SegmentDialog = nextPart(() =>
  import('~/modules/marketing/segments/SegmentDialog').then((file) => file.SegmentDialog),
)

type Props = {
  sequence: Sequence
  onChange: (changes: Partial<Sequence>) => void
  /** What keeps it from being saved. */
  lacks?: 'name' | 'mailbox' | 'list'
  problem?: string
  disabled: boolean
}

/** For whom the series begins, and who writes to them: the top of the column. */
export function SequenceSettings({ sequence, onChange, lacks, problem, disabled }: Props) {
  const { t } = useTranslation('sequences')
  const { number } = useNumber()
  const { segments } = useContactSegments()
  const { data: senders = [], isSuccess } = useQuery(sendersQuery(useWorkspaceId()))
  const { mailbox, trigger, list } = sequence
  const [isMaking, setMaking] = useState(false)
  const isForeign = mailbox && !senders.some(({ email }) => email === mailbox)
  const problemOf = (field: Props['lacks']) => (lacks === field ? problem : undefined)
  return (
    <section
      aria-label={t('beginning', 'Beginning')}
      className="grid gap-4 rounded-lg border bg-card p-4 sm:grid-cols-2"
    >
      <TextField
        label={t('name', 'Name')}
        required
        autoComplete="off"
        maxLength={200}
        disabled={disabled}
        value={sequence.name}
        onChange={(name) => onChange({ name })}
        problem={problemOf('name')}
      />
      <TextField
        label={t('description', 'Description')}
        autoComplete="off"
        maxLength={500}
        disabled={disabled}
        value={sequence.description}
        onChange={(description) => onChange({ description })}
      />
      <Select
        label={t('beginsWhen', 'Begins when somebody is added to')}
        disabled={disabled}
        placeholder={t('chooseList', 'Choose a segment')}
        options={[
          ...segments.map(({ id, name, is_dynamic, contact_count }) => ({
            value: id,
            label: name,
            note: is_dynamic ? t('marketing:segments.byRules', 'By conditions') : number(contact_count),
          })),
          { value: 'manual', label: t('manual', 'This sequence, by hand') },
          { value: 'new', label: t('newList', 'New segment…') },
        ]}
        value={trigger === 'manual' ? 'manual' : list}
        onChange={(value) => {
          if (value === 'new') setMaking(true)
          else onChange(value === 'manual' ? { trigger: 'manual', list: null } : { trigger: 'list_added', list: value })
        }}
        problem={problemOf('list')}
      />
      <div className="grid content-start justify-items-start gap-2">
        <Select
          label={t('mailbox', 'Sent from')}
          disabled={disabled}
          placeholder={t('chooseMailbox', 'Choose a mailbox')}
          options={[
            ...senders.map(({ email, name }) => ({ value: email, label: email, note: name })),
            ...(isForeign ? [{ value: mailbox, label: mailbox }] : []),
          ]}
          value={mailbox}
          onChange={(next) => onChange({ mailbox: next })}
          problem={problemOf('mailbox')}
        />
        {isSuccess && senders.length === 0 && (
          <WayTo href="/intelligence/mail">{t('common:home.checklist.steps.mailbox.title', 'Make your mailbox')}</WayTo>
        )}
      </div>
      {isMaking && (
        <SegmentDialog
          onCreated={(list) => onChange({ trigger: 'list_added', list })}
          onClose={() => setMaking(false)}
        />
      )}
    </section>
  )
}
