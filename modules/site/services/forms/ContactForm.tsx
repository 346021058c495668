/*
 * Lets a visitor write a message and hands it over as a lead, marked with the place it came from.
 * The step decides what is drawn: the form while writing and sending, and a thank-you in its place
 * once the lead has been accepted. A failure leads back to writing, with the values untouched.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { SiteForm } from './SiteForm'
import { sendLead, type Lead } from './visitorRequests'

type Props = { source: Lead['source']; action: string }

/** A message to those who run the platform. They read it under Demo Requests. */
export function ContactForm({ source, action }: Props) {
  const { t } = useTranslation('site')
  const [step, setStep] = useState<'writing' | 'sending' | 'sent'>('writing')
  // Each rule gives false when its field is fine, and otherwise the words to show. Spaces around
  // the name don't count: " A " is one letter and fails, "Al" passes. The browser's own checks are
  // off in SiteForm, so `required` and `type="email"` don't stop a submit; these rules do.
  const { values, field, check } = useForm({ name: '', email: '', message: '', website: '' }, ({ name, email }) => ({
    name: name.trim().length < 2 && t('interest.nameMissing', 'Enter your name'),
    email: !email.includes('@') && t('interest.emailMissing', 'Enter your email address'),
  }))

  async function send() {
    // Ends silently when the unseen field is filled: no request, no toast, and the step stays at
    // writing.
    if (values.website) return
    if (!check()) return
    setStep('sending')
    try {
      // `values` also holds `website`, but sendLead picks out the fields it sends, so that one
      // stays behind.
      await sendLead({ ...values, source })
      showToast({
        title: t('pages.contact.submitted', 'Message sent!'),
        text: t('pages.contact.submittedDesc', "We'll get back to you within one business day."),
      })
      setStep('sent')
    } catch {
      showToast({
        kind: 'error',
        title: t('interest.error', 'Something went wrong'),
        text: t('interest.errorDesc', 'Please try again.'),
      })
      setStep('writing')
    }
  }

  if (step === 'sent') {
    return (
      <output className="block">
        <span className="site-name block">{t('pages.contact.submitted', 'Message sent!')}</span>
        <span className="site-text text-muted-foreground">
          {t('pages.contact.submittedDesc', "We'll get back to you within one business day.")}
        </span>
      </output>
    )
  }
  return (
    <SiteForm action={action} isBusy={step === 'sending'} onSubmit={() => void send()} trap={field('website')}>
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
      <div className="sm:col-span-2">
        <Textarea
          size="lg"
          rows={5}
          maxLength={10_000}
          label={t('interest.message', 'Message')}
          {...field('message')}
        />
      </div>
    </SiteForm>
  )
}
