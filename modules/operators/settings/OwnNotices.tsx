/*
 * Loads the signed-in operator's choice of notices and edits it in a form. The outer component
 * turns the stored row, or its absence, into a complete set of values; the inner one holds the
 * edits, checks them and saves them together. After saving, the row is read again and its new time
 * of change makes the form start over from what is stored.
 */
import { useQuery } from '@tanstack/react-query'
import { textConnectionQuery } from '~/modules/operators/services/textConnection'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { PhoneField } from '~/shared/people/PhoneField'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { TextField } from '~/shared/ui/TextField'
import { events, type Notices, noticesOf } from './notices'
import { ownNoticesQuery, useSaveNotices } from './noticesData'

/**
 * Typed as plain strings so that includes accepts any event name; a narrower type would refuse the
 * other events.
 */
const ofEnquiries: string[] = ['notify_enterprise_leads', 'notify_integration_requests']

/** Of which events of the platform the signed-in operator hears. */
export function OwnNotices() {
  const { t } = useTranslation('admin')
  const userId = useUserId()
  // The time of change serves as key: a newer row mounts a new form with the new values. An
  // operator without a row gets an undefined key and the defaults of noticesOf.
  return (
    <FormSection
      columns={1}
      title={t('notices.title', 'What you hear of')}
      text={t('notices.text', 'Each operator chooses for themselves')}
    >
      <QueryView query={useQuery(ownNoticesQuery(userId))}>
        {([saved]) => <NoticesForm key={saved?.updated_at} saved={noticesOf(saved)} />}
      </QueryView>
    </FormSection>
  )
}

function NoticesForm({ saved }: { saved: Notices }) {
  const { t } = useTranslation('admin')
  const save = useSaveNotices()
  const { data: texts } = useQuery(textConnectionQuery)
  const readsEnquiries = opensArea(useOperatorAreas(), 'enquiries')
  // Each check yields false when there is nothing to complain about, otherwise the message. An
  // empty address is fine, as it is optional. The number counts just while SMS is chosen, and
  // needs "+" or "00" and then at least six digits, spaces, brackets or hyphens: "+47 400 00 000"
  // passes, "40000000" does not.
  const { values, field, check, reset } = useForm(saved, (now) => ({
    admin_notification_email:
      now.admin_notification_email.trim() !== '' &&
      !/^[^\s@]+@[^\s@]+$/.test(now.admin_notification_email.trim()) &&
      t('notices.noMail', 'This is not an email address'),
    notification_phone:
      now.sms_notifications &&
      !/^\s*(\+|00)[\d\s()-]{6,}$/.test(now.notification_phone) &&
      t('notices.noPhone', 'Enter the number with its country code, such as +47 400 00 000'),
  }))
  // The type demands a label for each event, so an event added to the list will not compile until
  // it has one here.
  const words: Record<(typeof events)[number], string> = {
    notify_new_signups: t('notices.signups', 'A company signs up'),
    notify_high_value_signups: t('notices.enterprise', 'A company becomes an enterprise customer'),
    notify_payments: t('notices.payments', 'Somebody pays the platform'),
    notify_enterprise_leads: t('notices.leads', 'Somebody sends an inquiry on the website'),
    notify_integration_requests: t('notices.wishes', 'Somebody requests a feature or an integration'),
    notify_system_alerts: t('notices.trouble', 'Functions fail, email waits, or a workspace does far more than usual'),
  }
  const box = (name: (typeof events)[number] | 'email_notifications' | 'sms_notifications', label: string) => {
    const { value, onChange } = field(name)
    return <Checkbox key={name} label={label} value={value} onChange={onChange} />
  }
  // Hides the boxes without touching their values: an operator without the enquiries area sees
  // four of the six events, and the other two stay in the values that are saved.
  const offered = events.filter((event) => readsEnquiries || !ofEnquiries.includes(event))
  // Compares as text, which suits flat values but depends on the order of the keys; noticesOf
  // builds them in a fixed order.
  const isChanged = JSON.stringify(values) !== JSON.stringify(saved)
  // The SMS box also appears when SMS was saved as chosen but is no longer connected, so that it
  // can still be switched off.
  return (
    <form
      noValidate
      className="grid gap-4"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault()
        if (check()) save.mutate(values)
      }}
    >
      <div className="grid justify-items-start gap-3">{offered.map((event) => box(event, words[event]))}</div>
      <div className="grid justify-items-start gap-3 border-t pt-4">
        {box('email_notifications', t('notices.byMail', 'By email'))}
        {values.email_notifications && (
          <TextField
            {...field('admin_notification_email')}
            type="email"
            label={t('notices.mail', 'Another address')}
            help={t('notices.mailHelp', 'Without one the email goes to the address of your account')}
          />
        )}
        {(texts?.isConnected || saved.sms_notifications) && box('sms_notifications', t('notices.byText', 'By SMS'))}
        {values.sms_notifications && (
          <PhoneField {...field('notification_phone')} label={t('notices.phone', 'Your number')} />
        )}
      </div>
      <SaveBar isChanged={isChanged} loading={save.isPending} onDiscard={() => reset()} />
    </form>
  )
}
