import { BadgeCheck, CircleAlert, Clock, type LucideIcon, Mic } from 'lucide-react'
import { useEffect, useState, type ReactNode } from 'react'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import { Button } from '~/shared/ui/Button'
import { Skeleton } from '~/shared/ui/Skeleton'

type Request = {
  patient_name: string
  company: string
  workspace: WorkspaceSigns & { name: string }
  person: string | null
  state: 'ready' | 'signed' | 'expired'
}
type State = 'loading' | 'ready' | 'signing' | 'signed' | 'expired' | 'error'

const ask = <Answer,>(name: string, body: object) => callAsVisitor<Answer>(`/functions/v1/${name}`, body)

/** Where a client agrees to be recorded, without an account. */
export function ConsentPage({ token }: { token: string }) {
  const { t } = useTranslation('notes')
  const [request, setRequest] = useState<Request>()
  const [state, setState] = useState<State>('loading')
  const [message, setMessage] = useState('')
  useEffect(() => {
    const fail = (text: string) => {
      setMessage(text)
      setState('error')
    }
    if (!token) return fail(t('consentPage.invalid', 'Invalid consent link'))
    ask<Request>('notetaker-open-consent', { consentToken: token }).then(
      (found) => {
        setRequest(found)
        setState(found.state)
      },
      (error: unknown) => {
        const isGone = error instanceof Object && 'status' in error && error.status === 404
        if (!isGone) console.warn('Error checking consent:', error)
        fail(
          isGone
            ? t('consentPage.gone', 'This consent link is invalid or has been removed.')
            : t('consentPage.wrong', 'Something went wrong. Please try again.'),
        )
      },
    )
  }, [token, t])
  const signConsent = async () => {
    setState('signing')
    try {
      const signatureData = `digital_acknowledgment_${Date.now()}`
      await ask('notetaker-sign-consent', { consentToken: token, signatureData })
      setState('signed')
    } catch (error) {
      console.warn('Error signing consent:', error)
      setMessage(t('consentPage.failed', 'Failed to record your consent. Please try again.'))
      setState('error')
    }
  }
  const company = request?.company ?? ''
  if (state === 'loading')
    return (
      <Frame>
        <Skeleton rows={5} />
      </Frame>
    )
  if (state === 'error')
    return (
      <Frame workspace={request?.workspace}>
        <Outcome icon={CircleAlert} title={message}>
          {request && (
            <Button size="lg" onClick={signConsent}>
              {t('tryAgain', 'Try again')}
            </Button>
          )}
        </Outcome>
      </Frame>
    )
  if (state === 'expired')
    return (
      <Frame workspace={request?.workspace}>
        <Outcome icon={Clock} title={t('consentPage.expired', 'This link has expired')}>
          <p className="text-base text-muted-foreground">
            {t('consentPage.askAgain', 'Ask {{company}} for a new one.', { company })}
          </p>
        </Outcome>
      </Frame>
    )
  if (state === 'signed')
    return (
      <Frame workspace={request?.workspace}>
        <Outcome icon={BadgeCheck} title={t('consentPage.signed', 'Thank you. Your consent is on record')}>
          <p className="text-base text-muted-foreground">
            {t('consentPage.withdraw', 'You can take it back at any time: tell {{company}}.', { company })}
          </p>
        </Outcome>
      </Frame>
    )
  return (
    <Frame
      workspace={request?.workspace}
      foot={
        <Button variant="primary" size="lg" loading={state === 'signing'} onClick={signConsent}>
          {t('consentPage.agree', 'I agree to be recorded')}
        </Button>
      }
    >
      <Mic size={28} className="text-muted-foreground" aria-hidden />
      <h1 className="heading mt-4 text-2xl">
        {request?.patient_name
          ? t('consentPage.title', '{{name}}, may we record our conversation?', { name: request.patient_name })
          : t('consentPage.titleNameless', 'May we record our conversation?')}
      </h1>
      <div className="mt-4 grid gap-3 text-lg">
        <p>
          {t(
            'consentPage.who',
            '{{person}} of {{company}} would like to record what is said, and have it written down.',
            {
              person: request?.person ?? company,
              company,
            },
          )}
        </p>
        <p>
          {t(
            'consentPage.what',
            'The recording serves the notes about our conversation. It is kept where only those who need it can open it, and you may ask for it to be deleted.',
          )}
        </p>
        <p>{t('consentPage.free', 'You need not agree. We can talk without a recording, too.')}</p>
      </div>
    </Frame>
  )
}

const nobody = { name: '' }

type FrameProps = { workspace?: Request['workspace']; foot?: ReactNode; children: ReactNode }

function Frame({ workspace = nobody, foot, children }: FrameProps) {
  const { t } = useTranslation('notes')
  return (
    <CustomerFrame title={t('consentPage.titleNameless', 'May we record our conversation?')} workspace={workspace}>
      <main className="mx-auto w-full max-w-130 px-5 py-10 max-md:flex-1 md:px-6">{children}</main>
      {foot && (
        <footer className="px-5 pb-[max(1rem,var(--safe-area-inset-bottom))] max-md:sticky max-md:bottom-0 max-md:border-t max-md:bg-card max-md:pt-4 md:px-6">
          <div className="mx-auto grid max-w-118 md:justify-start">{foot}</div>
        </footer>
      )}
    </CustomerFrame>
  )
}

const Outcome = ({ icon: Icon, title, children }: { icon: LucideIcon; title: string; children?: ReactNode }) => (
  <output className="grid justify-items-center gap-3 py-16 text-center">
    <Icon size={32} className="text-muted-foreground" aria-hidden />
    <h1 className="heading text-xl">{title}</h1>
    {children}
  </output>
)
