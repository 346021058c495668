/*
 * Takes one wish after another about what the product lacks. A submit is checked first, then sent,
 * and the status shows its outcome in a line within the form, which stays in place throughout.
 * Success prepares the fields for another wish, while a failure leaves them alone, as the message
 * to the visitor promises.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { SiteForm } from './SiteForm'
import { sendWish } from './visitorRequests'

/** What somebody misses, begun with what they have asked for. After one wish the form is ready for the next. */
export function FeatureRequestForm({ missing = '' }: { missing?: string }) {
  const { t } = useTranslation('site')
  const [status, setStatus] = useState<'sending' | 'sent' | 'error'>()
  const empty = { title: '', area: 'other', description: '', email: '', website: '' }
  // The title field allows 200 characters, but `maxLength` only limits typing, not a value set by
  // code. So a longer `missing` is cut here to the same length.
  const begun = { ...empty, title: missing.slice(0, 200) }
  const { values, field, check, reset, change } = useForm(begun, ({ title, email }) => ({
    title: !title.trim() && t('pages.everything.titleMissing', 'Say in a few words what you miss'),
    email: !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email.trim()) && t('interest.emailMissing', 'Enter your email address'),
  }))
  // The values go out with the wish and stay the same in every language; only the labels are
  // translated. 'other' is also the area the form starts with, so the two must agree.
  const areas = [
    { value: 'sell', label: t('products.sell', 'Sell') },
    { value: 'make', label: t('products.make', 'Make') },
    { value: 'run', label: t('products.run', 'Run') },
    { value: 'people', label: t('products.people', 'People') },
    { value: 'together', label: t('products.together', 'Together') },
    { value: 'other', label: t('pages.everything.other', 'Something else') },
  ]

  async function send() {
    if (!check()) return
    setStatus('sending')
    try {
      await sendWish(values)
      reset('area')
      // The starting title may have come from `missing`, so it is emptied by name: that wish has
      // just been sent.
      change({ title: '' })
      setStatus('sent')
    } catch {
      setStatus('error')
    }
  }

  return (
    <SiteForm
      action={t('pages.everything.send', 'Send request')}
      isBusy={status === 'sending'}
      onSubmit={() => void send()}
      trap={field('website')}
    >
      <TextField
        size="lg"
        required
        maxLength={200}
        label={t('pages.everything.missing', 'What do you miss?')}
        {...field('title')}
      />
      <Select size="lg" label={t('pages.everything.area', 'Area')} options={areas} {...field('area')} />
      <div className="sm:col-span-2">
        <Textarea
          size="lg"
          maxLength={5000}
          label={t('pages.everything.how', 'What would you do with it?')}
          {...field('description')}
        />
      </div>
      <TextField
        size="lg"
        required
        type="email"
        label={t('interest.email', 'Email')}
        {...field('email')}
        autoComplete="email"
      />
      <output className="text-lg sm:col-span-2 sm:row-start-5 empty:hidden">
        {status === 'sent' && t('pages.everything.sent', 'Your request has arrived. Thank you.')}
        {status === 'error' &&
          t('pages.everything.notSent', 'Your request could not be sent. What you typed is still here. Try again.')}
      </output>
    </SiteForm>
  )
}
