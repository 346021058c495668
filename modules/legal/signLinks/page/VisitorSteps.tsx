import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useSecondsLeft } from '~/modules/legal/services/signingPage/useSecondsLeft'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'
import type { OpenedSignLink } from '~/packages/core/signing/openedSignLink'
import { reasonOf } from '~/shared/notices/reasonOf'
import { CustomerFrame, sheetOnGround } from '~/shared/sharing/CustomerFrame'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Problem } from '~/shared/ui/Problem'
import { classes } from '~/shared/ui/classes'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { askForMailedCode, enterMailedCode, type Visitor } from './visitorCalls'

type Props = { link: string; opened: OpenedSignLink; visitor: Visitor; onChange: (visitor: Visitor) => void }

const wait = 60_000
const toastId = 'agreement'

/** Before the document: who signs, and the code that shows that the mailbox is theirs. */
export function VisitorSteps(props: Props) {
  const { t } = useTranslation('signing')
  const { document: title, description, workspace, color, welcome } = props.opened
  const isAsked = props.visitor.submissionId !== undefined
  return (
    <CustomerFrame {...{ title, workspace, color }} look={props.opened}>
      <main
        className={classes(
          'mx-auto w-full max-w-120 px-4 py-8 sm:py-12 in-data-ground:my-auto in-data-ground:py-8 sm:in-data-ground:px-8',
          sheetOnGround,
        )}
      >
        <p className="text-sm font-medium text-primary-text">
          {t('signLinkSign.step', 'Step {{step}} of 3', { step: isAsked ? 2 : 1 })}
        </p>
        <h1 className="heading mt-1 text-2xl wrap-anywhere">{title}</h1>
        {isAsked ? (
          <Code {...props} />
        ) : (
          <>
            {[description, welcome].filter(Boolean).map((words) => (
              <p key={words} className="mt-2 text-base whitespace-pre-line text-muted-foreground">
                {words}
              </p>
            ))}
            <Person {...props} />
          </>
        )}
      </main>
    </CustomerFrame>
  )
}

function Person({ link, opened, visitor, onChange }: Props) {
  const { t } = useTranslation('signing')
  const { name, email } = visitor
  const [hasConsent, setConsent] = useState(false)
  const [isTried, setTried] = useState(false)
  const send = useMutation({
    mutationFn: () => askForMailedCode(link, { name, email }),
    onSuccess: ({ submissionId, codeId, visit }) => {
      const next = { name, email }
      if (visit) return onChange({ ...next, visit })
      onChange({ ...next, submissionId, codeId, askedAt: Date.now() })
      showToast({
        id: toastId,
        title: t('signLinkSign.toasts.verificationCodeSentToYourEmail', 'Verification code sent to your email'),
      })
    },
    onError: (error) => console.error('Error sending OTP:', error),
    meta: { tellsFailure: true },
  })
  const isComplete = name.trim() !== '' && isEmailAddress(email.trim()) && hasConsent
  return (
    <form
      noValidate
      className="mt-6 grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        setTried(true)
        if (isComplete && !send.isPending) send.mutate()
      }}
    >
      <TextField
        size="lg"
        required
        label={t('signLinkSign.name', 'Your name')}
        autoComplete="name"
        maxLength={200}
        value={name}
        onChange={(typed) => onChange({ ...visitor, name: typed })}
        problem={isTried && !name.trim() ? t('signLinkSign.nameMissing', 'Enter your name') : undefined}
      />
      <TextField
        size="lg"
        required
        type="email"
        label={t('signLinkSign.email', 'Email address')}
        help={t('signLinkSign.emailUse', 'We send a code there, and later your copy')}
        autoComplete="email"
        maxLength={254}
        value={email}
        onChange={(typed) => onChange({ ...visitor, email: typed })}
        problem={
          isTried && !isEmailAddress(email.trim())
            ? t('signLinkSign.emailMissing', 'Enter an email address')
            : undefined
        }
      />
      <div>
        <Checkbox
          label={t('signLinkSign.consent', 'I agree to sign this document electronically')}
          help={opened.legal || undefined}
          aria-invalid={(isTried && !hasConsent) || undefined}
          value={hasConsent}
          onChange={setConsent}
        />
        {isTried && !hasConsent && (
          <p role="alert" className="mt-1 text-xs text-red-text">
            {t('signLinkSign.consentMissing', 'Tick this box to go on')}
          </p>
        )}
      </div>
      {send.error && (
        <Problem>{reasonOf(send.error, t('signLinkSign.failedToSend', 'Failed to send verification code'))}</Problem>
      )}
      <Button type="submit" size="lg" variant="primary" loading={send.isPending}>
        {t('signLinkSign.goOn', 'Continue')}
      </Button>
    </form>
  )
}

function Code({ link, visitor, onChange }: Props) {
  const { t } = useTranslation('signing')
  const { name, email, askedAt = 0 } = visitor
  const [code, setCode] = useState('')
  const left = useSecondsLeft(askedAt + wait)
  const check = useMutation({
    mutationFn: (typed: string) => enterMailedCode(visitor, typed),
    onSuccess: ({ visit }) => {
      if (!visit) return
      showToast({ id: toastId, title: t('signLinkSign.toasts.emailVerified', 'Email verified!') })
      onChange({ name, email, visit })
    },
    onError: (error) => {
      console.error('Error verifying OTP:', error)
      showToast({
        id: toastId,
        kind: 'error',
        title: reasonOf(error, t('signLinkSign.toasts.failedToVerifyCode', 'Failed to verify code')),
      })
    },
    meta: { tellsFailure: true },
  })
  const sendAgain = useMutation({
    mutationFn: () => askForMailedCode(link, visitor),
    onSuccess: ({ submissionId, codeId }) => {
      check.reset()
      setCode('')
      onChange({ ...visitor, submissionId, codeId, askedAt: Date.now() })
      showToast({ id: toastId, title: t('signLinkSign.toasts.newVerificationCodeSent', 'New verification code sent') })
    },
    onError: (error) => {
      console.error('Error resending OTP:', error)
      const otherwise = t(
        'signLinkSign.toasts.failedToResendCodePleaseTryAgain',
        'Failed to resend code. Please try again.',
      )
      showToast({ id: toastId, kind: 'error', title: reasonOf(error, otherwise) })
    },
    meta: { tellsFailure: true },
  })
  const problem = check.data?.isOver
    ? t('codeOver', 'This code no longer works. Ask for a new one')
    : check.data?.success === false
      ? t('signLinkSign.wrongCode', 'Invalid verification code')
      : undefined
  return (
    <div className="mt-6 grid gap-6">
      <p className="text-base wrap-anywhere">
        {t('signLinkSign.codeText', 'We have sent a code with six digits to {{email}}.', {
          email: email.trim().toLowerCase(),
        })}
      </p>
      <OneTimeCode
        autoFocus
        label={t('signLinkSign.code', 'Code from the email')}
        value={code}
        onChange={(typed) => {
          setCode(typed)
          if (check.data) check.reset()
        }}
        onComplete={(typed) => check.mutate(typed)}
        problem={problem}
        disabled={check.isPending}
      />
      <div className="flex flex-wrap gap-2">
        <Button size="lg" disabled={left > 0} loading={sendAgain.isPending} onClick={() => sendAgain.mutate()}>
          {left > 0
            ? t('signLinkSign.newCodeIn', 'New code in {{seconds}} s', { seconds: left })
            : t('codeAgain', 'Send a new code')}
        </Button>
        <Button size="lg" variant="ghost" onClick={() => onChange({ name, email })}>
          {t('signLinkSign.otherAddress', 'Change the address')}
        </Button>
      </div>
    </div>
  )
}
