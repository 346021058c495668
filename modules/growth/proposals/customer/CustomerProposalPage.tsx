import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleCheck, CircleX, MailCheck, Printer } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { letterIn, tagsFor } from '~/packages/core/languages/letterIn'
import { useLetter } from '~/packages/core/languages/useLetter'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { taxesOf, taxOnPaper } from '~/packages/core/documents/taxes'
import { tabText } from '~/packages/db/textStore'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useVisitorFonts } from '~/shared/fonts/visitorFonts'
import { signatureMarkup } from '~/shared/documents/signatureMarkup'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { useRefusal } from '~/shared/sharing/useRefusal'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { writeDay } from '~/shared/ui/days'
import { ErrorState } from '~/shared/ui/ErrorState'
import { writeCoins } from '~/packages/core/coins'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'
import { DocumentFrame } from './DocumentFrame'
import { paperHasPrices } from './paperHasPrices'
import { askProposal, type Answered, type OpenedProposal } from './openedProposal'

const SignDialog = lazy(() => import('./SignDialog').then((file) => ({ default: file.SignDialog })))
const DeclineDialog = lazy(() => import('./DeclineDialog').then((file) => ({ default: file.DeclineDialog })))

type Props = { access: LinkAccess; onRefused: () => void }

/** What a proven address earned. It outlives a reload of the page, not the window. */
const proofKey = ({ link }: LinkAccess) => `proposal proof ${link.slice(0, 12)}`

async function openProposal(access: LinkAccess): Promise<OpenedProposal> {
  const query = new URLSearchParams(location.search)
  const verify = query.get('verify')
  const opened = await askProposal<OpenedProposal>(access, 'view', {
    verify,
    signer: query.get('signer'),
    verification_token_id: tabText.get(proofKey(access)),
  })
  if (opened.verification_token_id) tabText.set(proofKey(access), opened.verification_token_id)
  if (verify) {
    // It has done its work, and would only be refused from now on.
    query.delete('verify')
    history.replaceState(null, '', [location.pathname, String(query)].filter(Boolean).join('?'))
  }
  return opened
}

/** A proposal for its customer: the document, what it costs, and the answer. */
export function CustomerProposalPage({ access, onRefused }: Props) {
  const { t } = useTranslation('offer')
  const query = useQuery({
    queryKey: ['customer-proposal', access],
    queryFn: () => openProposal(access),
    staleTime: Infinity,
    retry: false,
  })
  const isRefused = useRefusal(query.error, onRefused)
  if (query.data) return <Opened access={access} proposal={query.data} onAnswered={() => void query.refetch()} />
  return query.isError && !isRefused ? (
    <ErrorState title={t('failed', 'Failed to load proposal')} onRetry={() => void query.refetch()} />
  ) : (
    <Skeleton rows={8} />
  )
}

type OpenedProps = { access: LinkAccess; proposal: OpenedProposal; onAnswered: () => void }

function Opened({ access, proposal, onAnswered }: OpenedProps) {
  const { t, i18n } = useTranslation('offer')
  useVisitorFonts(proposal.fonts)
  const [asks, setAsks] = useState<'sign' | 'decline'>()
  const { title, status, currency, workspace, seller, email, last_day, signer, is_for_signers } = proposal
  const { days: language, money: tag } = tagsFor(i18n.language, currency, proposal)
  const coins = (amount: number | null) => writeCoins(amount ?? 0, currency, tag)
  const isOpen = status === 'sent' || status === 'opened'
  const mayAnswer = isOpen && (is_for_signers ? signer !== null && !signer.has_signed : true)
  const isOnPaper = paperHasPrices(proposal.page_html, proposal.items, currency)
  const rows: [string, number | null][] = [
    [t('subtotal', 'Subtotal'), proposal.subtotal === proposal.total ? null : proposal.subtotal],
    [t('discount', 'Discount'), proposal.discount_amount ? -proposal.discount_amount : null],
    ...taxesOf({ ...proposal, discount: proposal.discount_amount }).map((one): [string, number] => {
      const { rate, tax, net } = one
      const plain =
        net === undefined
          ? t('tax', 'Tax {{rate}}%', { rate })
          : t('taxOfNet', 'Tax {{rate}}% of {{net}}', { rate, net: coins(net) })
      return [taxOnPaper(one, language, { word: t('letters:paper.of', 'of'), write: coins }) ?? plain, tax]
    }),
  ]
  const { letter: written } = useLetter(proposal.language || 'en')
  const letter = letterIn(written?.language ?? 'en', proposal.home, proposal.reader)
  const signatures = signatureMarkup(
    proposal.answers.filter(({ kind }) => kind === 'signed'),
    letter,
  )
  const print = async () => {
    // Whether the seller hears of it is nothing to wait for.
    askProposal(access, 'saved').catch(() => undefined)
    const { printDocument } = await import('~/shared/documents/printDocument')
    await printDocument(async () => {
      const { documentPage } = await import('~/shared/documents/documentPage')
      const { country } = proposal
      return documentPage((proposal.page_html ?? '') + signatures, { title, language: letter.language, country })
    })
  }
  const answered = () => {
    setAsks(undefined)
    onAnswered()
  }
  return (
    <CustomerFrame
      {...{ title, workspace }}
      actions={
        isOpen && last_day ? (
          <p className="text-xs text-muted-foreground">
            {t('validUntil', 'Valid until {{day}}', { day: writeDay(last_day, language) })}
          </p>
        ) : (
          status === 'signed' && (
            <Button icon={Printer} loading={false} onClick={() => print()}>
              {t('print', 'Print or save')}
            </Button>
          )
        )
      }
    >
      <main className="mx-auto w-full max-w-[880px] flex-1 sm:px-4 sm:py-8">
        <h1 className="sr-only">{title}</h1>
        <Outcome proposal={proposal} />
        <div className="overflow-hidden bg-[white] sm:rounded-lg sm:border sm:shadow-xs">
          <DocumentFrame title={title} html={proposal.page_html ?? ''} logo={proposal.logo} below={signatures} />
        </div>
        <section
          aria-label={t('costs', 'What it costs')}
          className="bg-card px-5 py-6 max-sm:border-t sm:mt-6 sm:rounded-lg sm:border sm:px-8"
        >
          <h2 className="heading text-lg">{t('costs', 'What it costs')}</h2>
          {!isOnPaper && (
            <ul className="mt-2 divide-y text-sm">
              {proposal.items.map(
                ({ name, description, quantity = 1, unit_price = 0, price_with_tax, amount }, index) => (
                  // Lines have no name of their own, and stay in their order.
                  // oxlint-disable-next-line react/no-array-index-key
                  <li key={index} className="py-3">
                    <span className="flex items-baseline justify-between gap-4">
                      <span className="min-w-0 font-medium wrap-anywhere">{name || description}</span>
                      <bdi className="tnum font-medium">{coins(amount ?? quantity * unit_price)}</bdi>
                    </span>
                    <bdi className="tnum text-muted-foreground">
                      {quantity.toLocaleString(language)} × {coins(unit_price)}
                      {price_with_tax && comma() + t('withTax', '{{price}} with tax', { price: coins(price_with_tax) })}
                    </bdi>
                  </li>
                ),
              )}
            </ul>
          )}
          <dl className={classes('tnum grid gap-2 text-sm', isOnPaper ? 'mt-2' : 'border-t pt-4')}>
            {!isOnPaper &&
              rows.map(
                ([label, amount]) =>
                  amount !== null && (
                    <div key={label} className="flex justify-between">
                      <dt className="text-muted-foreground">{label}</dt>
                      <dd>
                        <bdi>{coins(amount)}</bdi>
                      </dd>
                    </div>
                  ),
              )}
            <div className="flex items-baseline justify-between">
              <dt className="font-semibold">{t('total', 'Total')}</dt>
              <dd className="heading text-xl">
                <bdi>{writeExactly(proposal.total ?? 0, currency, tag)}</bdi>
              </dd>
            </div>
          </dl>
        </section>
        {isOpen && <Proof access={access} proposal={proposal} />}
        {email && (
          <p className="px-5 py-6 text-sm text-muted-foreground sm:px-8">
            {t('questions', 'Questions? Write to {{seller}}:', { seller })}{' '}
            <a href={`mailto:${email}`} className="font-medium text-foreground hover:underline">
              {email}
            </a>
          </p>
        )}
      </main>
      {mayAnswer && (
        <footer
          data-save-bar
          className="sticky bottom-0 z-sticky border-t bg-card px-4 pt-3 pb-[max(0.75rem,var(--safe-area-inset-bottom))]"
        >
          <div className="mx-auto flex max-w-[848px] gap-2 sm:justify-end [&>*]:max-sm:flex-1">
            <Button size="lg" onClick={() => setAsks('decline')}>
              {t('decline', 'Decline')}
            </Button>
            <Button size="lg" variant="primary" onClick={() => setAsks('sign')}>
              {t('accept', 'Accept')}
            </Button>
          </div>
        </footer>
      )}
      <Suspense>
        {asks === 'sign' && (
          <SignDialog access={access} proposal={proposal} onSigned={answered} onClose={() => setAsks(undefined)} />
        )}
        {asks === 'decline' && (
          <DeclineDialog access={access} proposal={proposal} onDeclined={answered} onClose={() => setAsks(undefined)} />
        )}
      </Suspense>
    </CustomerFrame>
  )
}

/** Who has answered, and how. */
function Outcome({ proposal: { answers, status, is_for_signers, signer } }: { proposal: OpenedProposal }) {
  const { t, i18n } = useTranslation('offer')
  const when = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'long', timeStyle: 'short' })
  const isOpen = status === 'sent' || status === 'opened'
  if (answers.length === 0 && !(isOpen && is_for_signers && !signer)) return null
  return (
    <div className="grid gap-2 border-b bg-card px-5 py-4 text-sm sm:mb-6 sm:rounded-lg sm:border sm:px-8">
      {answers.map(({ kind, name, title, at }) => (
        <p key={at} className="flex gap-2.5">
          {kind === 'signed' ? (
            <CircleCheck size={18} aria-hidden className="shrink-0 text-green-text" />
          ) : (
            <CircleX size={18} aria-hidden className="shrink-0 text-red-text" />
          )}
          <span>
            <span className="block font-medium">
              {kind === 'signed'
                ? t('acceptedBy', 'Accepted by {{name}}', { name: [name, title].filter(Boolean).join(comma()) })
                : t('wasDeclined', 'This proposal was declined')}
            </span>
            <span className="text-muted-foreground">{when.format(new Date(at))}</span>
          </span>
        </p>
      ))}
      {isOpen && is_for_signers && !signer && (
        <p>{t('openOwnMail', 'Several people sign this. To sign, open the link in your own email.')}</p>
      )}
    </div>
  )
}

/** Shows whose address it is, for whoever wants their signature to count for more. */
function Proof({ access, proposal }: { access: LinkAccess; proposal: OpenedProposal }) {
  const { t } = useTranslation('offer')
  const ask = useMutation({
    mutationFn: async () => {
      const answer = await askProposal<Answered>(access, 'request-verification')
      if (!answer.success) throw new Error(t('proofFailed', 'Failed to send verification email'))
      return answer.email_masked ?? ''
    },
    onSuccess: () => showToast({ title: t('proofSent', 'Verification email sent! Check your inbox.') }),
    onError: (error) => {
      console.error('Error requesting verification:', error)
      showToast({ kind: 'error', title: reasonOf(error) || t('proofFailed', 'Failed to send verification email') })
    },
    meta: { tellsFailure: true },
  })
  const frame =
    'flex flex-wrap items-center gap-3 border-t bg-card px-5 py-4 text-sm sm:mt-6 sm:rounded-lg sm:border sm:px-8'
  if (proposal.identity_verified) {
    return (
      <p className={frame}>
        <MailCheck size={18} aria-hidden className="text-green-text" />
        {t('proven', '{{email}} is confirmed', { email: proposal.verified_email ?? '' })}
      </p>
    )
  }
  if (proposal.is_for_signers) return null
  return (
    <div className={frame}>
      <p className="min-w-52 flex-1">
        {ask.data === undefined
          ? t('proofUse', 'Confirm your email address, so that everybody can see that you signed')
          : t('proofThere', 'We wrote to {{email}}. Open the link in that email to go on', { email: ask.data })}
      </p>
      <Button loading={ask.isPending} onClick={() => ask.mutate()}>
        {ask.data === undefined ? t('confirm', 'Confirm address') : t('again', 'Send again')}
      </Button>
    </div>
  )
}
