import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SiteForm } from '~/modules/site/services/forms/SiteForm'
import { sendSignUp } from '~/modules/site/services/forms/visitorRequests'
import { useForm } from '~/shared/records/useForm'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

/** So long the good news can be read before the report takes its place. */
const pause = 1500

export function RoiReportSignupForm({ onComplete }: { onComplete: () => void }) {
  const { t } = useTranslation('site')
  const [isSending, setSending] = useState(false)
  const [status, setStatus] = useState<'success'>()
  const rules = ({ name, email, company, recipient }: Record<'name' | 'email' | 'company' | 'recipient', string>) => ({
    name: name.trim().length < 2 && t('interest.nameMissing', 'Enter your name'),
    email: !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email.trim()) && t('interest.emailMissing', 'Enter your email address'),
    company: !company.trim() && t('roi.companyMissing', 'Enter the name of your company'),
    recipient: !recipient && t('roi.recipientMissing', 'Say whom the report is for'),
  })
  const { values, field, check } = useForm({ name: '', email: '', company: '', recipient: '' }, rules)

  async function send() {
    if (!check()) return
    setSending(true)
    try {
      const { name, email, company } = values
      await sendSignUp({ name: name.trim(), email: email.trim(), company: company.trim() })
      setStatus('success')
      showToast({
        title: t('roi.successTitle', "You're in! 🎉"),
        text: t('roi.successDesc', 'Welcome to the inner circle.'),
      })
      setTimeout(onComplete, pause)
    } catch {
      showToast({
        kind: 'error',
        title: t('roi.errorTitle', 'Something went wrong'),
        text: t('roi.errorDesc', 'Please try again.'),
      })
    } finally {
      setSending(false)
    }
  }

  return (
    <SiteForm
      action={t('roi.read', 'Read the report')}
      isBusy={isSending || status === 'success'}
      onSubmit={() => void send()}
    >
      <TextField
        size="lg"
        required
        maxLength={200}
        label={t('interest.name', 'Name')}
        {...field('name')}
        autoComplete="name"
      />
      <TextField
        size="lg"
        required
        type="email"
        label={t('interest.email', 'Email')}
        {...field('email')}
        autoComplete="email"
      />
      <TextField
        size="lg"
        required
        maxLength={200}
        label={t('roi.company', 'Company')}
        {...field('company')}
        autoComplete="organization"
      />
      <Select
        size="lg"
        required
        label={t('roi.recipient', 'The report is for')}
        options={[
          { value: 'me', label: t('roi.forMe', 'Me') },
          { value: 'company', label: t('roi.forCompany', 'My company') },
          { value: 'customer', label: t('roi.forCustomer', 'A customer of mine') },
        ]}
        {...field('recipient')}
      />
    </SiteForm>
  )
}
