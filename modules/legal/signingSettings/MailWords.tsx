import { X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'
import type { SigningMailKind } from '~/packages/core/signing/signingMail'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { IconButton } from '~/shared/ui/IconButton'
import { Problem } from '~/shared/ui/Problem'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { withReminderDay, type DayProblem } from './signingSettings'
import type { SigningSettingsForm } from './useSigningSettings'

const variables = '{{signer_name}}, {{sender_name}}, {{company}}, {{document_title}}'

/** What a mail to signers says, and when it goes out. */
export function MailWords({ form, kind }: { form: SigningSettingsForm; kind: SigningMailKind }) {
  const { t } = useTranslation('esignature')
  const { draft, change } = form
  const isFirst = kind === 'envelope'
  const field = (part: 'subject' | 'heading' | 'body' | 'button_text' | 'footer') => {
    const key = `${kind}_email_${part}` as const
    return { value: draft[key], onChange: (words: string) => change({ [key]: words }) }
  }
  const { envelope_email_reply_to: replyTo } = draft
  return (
    <div data-shows={kind}>
      <FormSection
        columns={1}
        title={isFirst ? t('invitation', 'Invitation') : t('reminder', 'Reminder')}
        text={t('variables', 'Filled in for each email: {{list}}', { list: variables })}
      >
        <TextField label={t('subject', 'Subject')} maxLength={200} {...field('subject')} />
        <TextField label={t('heading', 'Heading')} maxLength={200} {...field('heading')} />
        <Textarea label={t('message', 'Message')} maxLength={4000} {...field('body')} />
        <TextField label={t('button', 'Button')} maxLength={60} {...field('button_text')} />
        <Textarea label={t('footer', 'Footer')} maxLength={1000} {...field('footer')} />
        {isFirst && (
          <TextField
            type="email"
            label={t('replyTo', 'Answers go to')}
            help={t('replyToHelp', 'Without an address they go to the mailbox that writes')}
            problem={
              replyTo.trim() && !isEmailAddress(replyTo.trim()) ? t('emailNeeded', 'Enter an email address') : undefined
            }
            value={replyTo}
            onChange={(envelope_email_reply_to) => change({ envelope_email_reply_to })}
          />
        )}
        {!isFirst && <ReminderDays form={form} />}
      </FormSection>
    </div>
  )
}

function ReminderDays({ form: { draft, change } }: { form: SigningSettingsForm }) {
  const { t } = useTranslation('esignature')
  const [typed, setTyped] = useState('')
  const [problem, setProblem] = useState<DayProblem>()
  const days = draft.default_reminder_days
  const words: Record<DayProblem, string> = {
    range: t('i18n.enterANumberBetween1And', 'Enter a number between 1 and 90'),
    double: t('i18n.thisDayIsAlreadyAdded', 'This day is already added'),
  }
  const addReminderDay = () => {
    const next = withReminderDay(days, typed)
    if (typeof next === 'string') return setProblem(next)
    change({ default_reminder_days: next })
    setTyped('')
  }
  return (
    <div className="grid gap-3">
      <ul aria-label={t('reminderDays', 'Days of reminders')} className="flex flex-wrap gap-2">
        {days.map((day) => (
          <li key={day} className="flex h-8 items-center gap-1 rounded-md border bg-card ps-3 pe-1 text-sm">
            {t('afterDays', {
              count: day,
              defaultValue_one: 'After {{count}} day',
              defaultValue_other: 'After {{count}} days',
            })}
            <IconButton
              size="xs"
              icon={X}
              label={t('removeDay', 'Remove the reminder after {{day}} days', { day })}
              onClick={() => change({ default_reminder_days: days.filter((one) => one !== day) })}
            />
          </li>
        ))}
        {days.length === 0 && (
          <li className="text-sm text-muted-foreground">{t('noReminders', 'Nobody is reminded')}</li>
        )}
      </ul>
      <div className="flex items-end gap-2">
        <div className="w-44">
          <TextField
            inputMode="numeric"
            label={t('remindAfter', 'Remind after days')}
            value={typed}
            onChange={(text) => {
              setProblem(undefined)
              setTyped(text)
            }}
            onKeyDown={(event) => {
              if (event.key !== 'Enter') return
              event.preventDefault()
              addReminderDay()
            }}
          />
        </div>
        <Button onClick={addReminderDay}>{t('add', 'Add')}</Button>
      </div>
      {problem && <Problem size="sm">{words[problem]}</Problem>}
    </div>
  )
}
