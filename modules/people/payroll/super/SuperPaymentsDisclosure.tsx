import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { Accordion } from '~/shared/ui/Accordion'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { useSubmitFeatureRequest } from './useSuperPayments'

/** What the scheme of a region does here, and what not yet. */
const australia = {
  summary: text(
    'payroll:superPay.disclosure.AU.summary',
    'Contributions are worked out with each pay run, put together for payment and approved with a code.',
  ),
  limitations: [
    text(
      'payroll:superPay.disclosure.AU.limitation1',
      'No clearing house is connected: you send the money from your bank.',
    ),
    text('payroll:superPay.disclosure.AU.limitation2', 'We do not tell the funds about the payment.'),
    text(
      'payroll:superPay.disclosure.AU.limitation3',
      'Declarations to the tax office wait until its gateway is connected.',
    ),
  ],
}

export function SuperPaymentsDisclosure({ variant }: { variant: 'full' | 'short' }) {
  const { t } = useTranslation('payroll')
  const [isAsking, setAsking] = useState(false)
  const limitations = (
    <ul className="mt-2 list-disc ps-5 text-muted-foreground">
      {australia.limitations.map(({ key, english }) => (
        <li key={key}>{t(key, english)}</li>
      ))}
    </ul>
  )
  return (
    <section className="rounded-lg border bg-muted/40 px-4 py-3 text-sm">
      <h2 className="font-semibold">{t('super.notice', 'What this does — and what it does not do yet')}</h2>
      <p className="mt-1">{t(australia.summary.key, australia.summary.english)}</p>
      {variant === 'full' ? (
        limitations
      ) : (
        <Accordion
          sections={[{ title: t('super.exactly', "See exactly what is and isn't enabled"), content: limitations }]}
        />
      )}
      <div className="mt-3">
        <Button size="sm" onClick={() => setAsking(true)}>
          {t('request.ask', 'Ask for what is missing')}
        </Button>
      </div>
      {isAsking && <AskForFeature onClose={() => setAsking(false)} />}
    </section>
  )
}

function AskForFeature({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const [details, setDetails] = useState('')
  const request = useSubmitFeatureRequest()
  const send = () =>
    request.mutate(
      { title: 'Superannuation clearing house', details, feature: 'super_clearing_house' },
      { onSuccess: onClose },
    )
  return (
    <Dialog
      size="sm"
      title={t('request.title', 'What do you need?')}
      onClose={onClose}
      action={{ label: t('request.send', 'Send request'), loading: request.isPending, onClick: send }}
    >
      <Textarea label={t('request.details', 'In your words')} value={details} onChange={setDetails} />
    </Dialog>
  )
}
