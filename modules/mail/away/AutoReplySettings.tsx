import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useStoredForm } from '~/shared/records/useStoredForm'
import { ownMailboxesQuery } from '~/shared/signatures/signaturesData'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { useToday } from '~/shared/ui/useToday'
import { type AutoReply, useAutoReplies, useSaveAutoReply } from './autoReplyData'

/** What the person's own mailbox answers by itself while they are away. */
export function AutoReplySettings() {
  const { t } = useTranslation('comms')
  const userId = useUserId()
  const { data: mailboxes = [] } = useQuery(ownMailboxesQuery(useWorkspaceId()))
  const replies = useAutoReplies()
  const [chosen, choose] = useState<string>()
  const own = mailboxes.filter(({ user_id, mailbox_type }) => user_id === userId && mailbox_type !== 'external')
  const mailbox = own.find(({ id }) => id === chosen) ?? own[0]
  if (!mailbox) return null
  return (
    <section id="auto-reply" className="mt-8 border-t pt-8">
      <h2 className="heading text-lg">{t('away.title', 'Automatic reply')}</h2>
      <p className="mt-1 mb-4 text-sm text-muted-foreground">
        {t('away.text', 'While you are away, people who write to you get this, each of them once a day.')}
      </p>
      {own.length > 1 && (
        <div className="mb-4">
          <Select
            label={t('away.mailbox', 'Mailbox')}
            options={own.map(({ id, email_address }) => ({ value: id, label: email_address }))}
            value={mailbox.id}
            onChange={choose}
          />
        </div>
      )}
      <QueryView
        query={replies}
        size="panel"
        errorTitle={t('away.notLoaded', 'Your automatic reply could not be loaded')}
      >
        {(all) => (
          <ReplyForm
            key={mailbox.id}
            mailboxId={mailbox.id}
            saved={all.find(({ mailbox_id }) => mailbox_id === mailbox.id)}
          />
        )}
      </QueryView>
    </section>
  )
}

function ReplyForm({ mailboxId, saved }: { mailboxId: string; saved?: AutoReply }) {
  const { t } = useTranslation('comms')
  const today = useToday()
  const save = useSaveAutoReply(mailboxId)
  const isOn = saved?.is_on === true && (!saved.last_day || saved.last_day >= today)
  const start = {
    first_day: (isOn ? saved?.first_day : today) as string | null,
    last_day: (isOn ? saved?.last_day : null) ?? null,
    message: saved?.message ?? '',
  }
  const form = useStoredForm(start, ({ first_day, last_day, message }) => ({
    first_day: !first_day && t('away.noDay', 'Choose a day'),
    last_day:
      Boolean(first_day && last_day && last_day < first_day) && t('away.wrongDay', 'This is before the first day'),
    message: !message.trim() && t('away.noWords', 'Write what the reply says'),
  }))
  const { values, field } = form
  const submit = () => {
    if (!form.check() || !values.first_day) return
    const { first_day, last_day, message } = values
    form.change({ message: message.trim() })
    save.mutate({ is_on: true, first_day, last_day, message: message.trim() })
  }
  return (
    <form
      className="grid grid-cols-1 gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        submit()
      }}
    >
      <LeaveQuestion isChanged={form.isChanged()} isSaving={save.isPending} />
      <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
        <DatePicker {...field('first_day')} label={t('away.first', 'First day')} required />
        <DatePicker
          {...field('last_day')}
          label={t('away.last', 'Last day')}
          help={t('away.lastHelp', 'Without one it goes on until you switch it off')}
        />
      </div>
      <Textarea {...field('message')} label={t('away.message', 'What it says')} rows={4} maxLength={5000} required />
      <div className="flex gap-2">
        <Button type="submit" variant="primary" loading={save.isPending}>
          {isOn ? t('common:save', 'Save') : t('away.on', 'Switch on')}
        </Button>
        {isOn && saved && (
          <Button loading={save.isPending} onClick={() => save.mutate({ ...saved, is_on: false })}>
            {t('away.off', 'Switch off')}
          </Button>
        )}
      </div>
    </form>
  )
}
