import { colon } from '~/packages/core/languages/colon'
import { useMutation } from '@tanstack/react-query'
import { PenLine } from 'lucide-react'
import { lazy, Suspense, useEffect, useMemo, useState } from 'react'
import { SignableText } from '~/modules/knowledge/signables/SignableText'
import { readSignable, type SignableField } from '~/packages/core/knowledge/signableDocument'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenedSignable } from '~/packages/core/signing/openedSignable'
import { writeFieldDate } from '~/packages/core/signing/writeFieldDate'
import { CustomerFrame, sheetOnGround } from '~/shared/sharing/CustomerFrame'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { writeDay } from '~/shared/ui/days'
import { decline, inkKey, keepAnswers, keptAnswers, sign, type Answers } from './recipientCalls'

const loadField = () => import('./FieldDialog')
const FieldDialog = lazy(() => loadField().then((file) => ({ default: file.FieldDialog })))
const DeclineDialog = lazy(() =>
  import('~/modules/legal/services/signingPage/DeclineDialog').then((file) => ({ default: file.DeclineDialog })),
)

type Props = { access: LinkAccess; opened: OpenedSignable; openAgain: () => Promise<OpenedSignable | undefined> }

/** The document to read, with its fields in the text, and one button that leads from each of them to the next. */
export function SignableDocument({ access, opened, openAgain }: Props) {
  const { t, i18n } = useTranslation('signing')
  const {
    document: title,
    workspace,
    color,
    sender,
    recipient,
    message,
    welcome,
    lastDay,
    legal,
    fields,
    html,
  } = opened
  const [answers, setAnswers] = useState(() => keptAnswers(access))
  const [shown, setShown] = useState<SignableField>()
  const [isDeclining, setDeclining] = useState(false)
  /** The second tap on "Place signature" must not fall on the button below it, which sends. */
  const [isResting, setResting] = useState(false)
  const blocks = useMemo(() => readSignable(html), [html])
  const missing = fields.filter(({ key }) => !answers[key]?.trim())
  useEffect(() => {
    // While people read, what they sign with comes.
    const timer = setTimeout(() => void loadField().catch(() => undefined), 2000)
    return () => clearTimeout(timer)
  }, [])
  /** What was called back meanwhile, or asks for its code again, says so itself. */
  async function answer(send: () => Promise<unknown>): Promise<void> {
    try {
      await send()
    } catch (error) {
      const now = await openAgain()
      if (now?.state === 'open') throw error
      return
    }
    await openAgain()
  }
  const finish = useMutation({
    mutationFn: () =>
      answer(() => sign(access, Object.fromEntries(fields.map(({ key }) => [key, answers[key] ?? ''])))),
    meta: { failureTitle: t('signable.notSigned', 'The document could not be signed') },
  })
  const declining = useMutation({
    mutationFn: (reason: string) => answer(() => decline(access, reason)),
    meta: { failureTitle: t('signable.notDeclined', 'The document could not be declined') },
  })
  const signatureIn = (given: Answers) => fields.find(({ key, type }) => type === 'signature' && given[key])?.key
  const fill = (key: string, value: string) => {
    const next = { ...answers, [key]: value }
    keepAnswers(access, next)
    setAnswers(next)
    const following = missing.find((field) => field.key !== key)
    const isKnown = following?.type === 'signature' && signatureIn(next) !== undefined
    setShown(isKnown ? undefined : following)
    setResting(true)
    setTimeout(() => setResting(false), 500)
  }
  /** Whoever has signed once places the same signature with one press. */
  const open = (field: SignableField) => {
    const known = field.type === 'signature' && !answers[field.key] ? signatureIn(answers) : undefined
    if (known) fill(field.key, answers[known] ?? '')
    else setShown(field)
  }
  return (
    <CustomerFrame {...{ title, workspace, color }} look={opened}>
      <main className={classes('mx-auto w-full max-w-170 flex-1 px-4 py-8 in-data-ground:my-8 sm:px-8', sheetOnGround)}>
        <h1 className="heading text-2xl wrap-anywhere">{title}</h1>
        <p className="mt-1 text-sm text-muted-foreground">
          {t('signable.from', 'From {{name}}. You can sign until {{day}}.', {
            name: sender.name,
            day: writeDay(lastDay, i18n.language),
          })}
        </p>
        {welcome && <p className="mt-4 text-base whitespace-pre-line text-muted-foreground">{welcome}</p>}
        {message && (
          <p className="mt-4 rounded-lg bg-muted px-4 py-3 text-base wrap-anywhere whitespace-pre-line">{message}</p>
        )}
        <article className="mt-6 border-t pt-4">
          <SignableText
            blocks={blocks}
            drawField={(key) => {
              const field = fields.find((one) => one.key === key)
              return field && <FieldButton field={field} answer={answers[key] ?? ''} onOpen={() => open(field)} />
            }}
          />
        </article>
        {legal && <p className="mt-8 text-xs whitespace-pre-line text-muted-foreground">{legal}</p>}
      </main>
      <footer data-save-bar className="sticky bottom-0 border-t bg-card pb-[var(--safe-area-inset-bottom)]">
        <div
          className={classes(
            'mx-auto flex w-full max-w-170 items-center gap-2 px-4 py-3 sm:px-8',
            isResting && 'pointer-events-none',
          )}
        >
          <Button size="lg" variant="ghost" disabled={finish.isPending} onClick={() => setDeclining(true)}>
            {t('decline', 'Decline')}
          </Button>
          <output className="min-w-0 flex-1 text-end text-sm text-muted-foreground">
            {missing.length > 0 ? (
              t('signable.left', '{{count}} left', { count: missing.length })
            ) : (
              <span className="max-sm:sr-only">{t('signable.ready', 'All filled in')}</span>
            )}
          </output>
          <Button
            size="lg"
            variant="primary"
            icon={PenLine}
            loading={finish.isPending}
            onClick={() => (missing[0] ? open(missing[0]) : finish.mutate())}
          >
            {missing.length > 0 ? t('signable.sign', 'Sign') : t('signable.finish', 'Sign and send')}
          </Button>
        </div>
      </footer>
      <Suspense fallback={null}>
        {shown && (
          <FieldDialog
            key={shown.key}
            field={shown}
            answer={answers[shown.key] ?? ''}
            signerName={recipient.name}
            keepAs={inkKey(access, shown.key)}
            onFill={(value) => fill(shown.key, value)}
            onClose={() => setShown(undefined)}
          />
        )}
        {isDeclining && (
          <DeclineDialog
            text={t('signable.declineText', 'It is then closed, and {{name}} sees your reason.', { name: sender.name })}
            decline={declining}
            onClose={() => setDeclining(false)}
          />
        )}
      </Suspense>
    </CustomerFrame>
  )
}

type FieldProps = { field: SignableField; answer: string; onOpen: () => void }

/** A field in the text: what it asks for, or what was filled in. */
function FieldButton({ field: { label, key, type, dateFormat }, answer, onOpen }: FieldProps) {
  const name = label || key
  const isSignature = type === 'signature'
  const words = answer && type === 'date' ? writeFieldDate(answer, dateFormat) : answer
  return (
    <button
      type="button"
      aria-label={words && !isSignature ? `${name}${colon()}${words}` : name}
      onClick={onOpen}
      className={classes(
        'touch-target relative max-w-full rounded-md border align-baseline font-medium wrap-anywhere',
        isSignature
          ? 'my-2 inline-flex min-h-16 min-w-52 items-center justify-center gap-2 px-4 py-2'
          : 'px-2 text-start',
        answer
          ? classes('border-input', isSignature && 'bg-[white]')
          : 'border-dashed border-primary bg-primary/10 text-primary-text',
      )}
    >
      {!answer && isSignature && <PenLine size={18} aria-hidden />}
      {answer && isSignature ? <img src={answer} alt="" className="max-h-14 max-w-60" /> : words || name}
    </button>
  )
}
