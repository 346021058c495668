import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SentCode, SigningLook } from '~/packages/core/signing/openedSigning'
import { CustomerFrame, mainOnGround } from '~/shared/sharing/CustomerFrame'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { useSecondsLeft } from './useSecondsLeft'

type Props = {
  opened: SigningLook & { document: string; code?: SentCode }
  /** Why there is a code, and where it went. */
  text: string
  sent: string
  /** On the button that asks for it. */
  action: string
  ask: () => Promise<unknown>
  enter: (code: string) => Promise<{ success: boolean; isOver?: boolean }>
  onProven: () => Promise<unknown>
}

/** Nobody gets two codes within it. */
const wait = 60_000

/** Asks for a code before the document is shown. One that is out can be typed after a reload, too, and whatever a further request brings. */
export function CodeQuestion({ opened, text, sent, action, ask, enter, onProven }: Props) {
  const { t } = useTranslation('signing')
  const { document: title, workspace, color } = opened
  const [code, setCode] = useState('')
  const [isOut, setOut] = useState(opened.code?.isOut ?? false)
  const [nextAt, setNextAt] = useState(() => Date.now() + (opened.code?.wait ?? 0) * 1000)
  const left = useSecondsLeft(nextAt)
  const send = useMutation({
    mutationFn: ask,
    onSuccess: () => {
      setCode('')
      setOut(true)
      setNextAt(Date.now() + wait)
      check.reset()
    },
    meta: { failureTitle: t('notTexted', 'The code could not be sent') },
  })
  const check = useMutation({
    mutationFn: async (typed: string) => {
      const { success, isOver } = await enter(typed)
      if (success) await onProven()
      return { success, isOver }
    },
    meta: { failureTitle: t('notChecked', 'The code could not be checked') },
  })
  const problem = check.data?.isOver
    ? t('codeOver', 'This code no longer works. Ask for a new one')
    : check.data?.success === false
      ? t('codeWrong', 'That is not the code')
      : undefined
  return (
    <CustomerFrame {...{ title, workspace, color }} look={opened}>
      <main
        className={classes(
          'mx-auto grid w-full max-w-100 flex-1 content-center justify-items-center gap-5 px-4 py-12 text-center',
          mainOnGround,
        )}
      >
        <div>
          <h1 className="heading text-2xl">{t('codeTitle', 'Show that it is you')}</h1>
          <p className="mt-2 text-base wrap-anywhere text-muted-foreground">{isOut ? sent : text}</p>
        </div>
        {isOut && (
          <div className="w-70">
            <OneTimeCode
              autoFocus
              hideLabel
              label={sent}
              value={code}
              onChange={(typed) => {
                setCode(typed)
                if (check.data) check.reset()
              }}
              onComplete={check.mutate}
              problem={problem}
              disabled={check.isPending}
            />
          </div>
        )}
        <Button
          size="lg"
          variant={isOut ? 'ghost' : 'primary'}
          disabled={left > 0}
          loading={send.isPending}
          onClick={() => send.mutate()}
        >
          {left > 0
            ? t('signLinkSign.newCodeIn', 'New code in {{seconds}} s', { seconds: left })
            : isOut
              ? t('codeAgain', 'Send a new code')
              : action}
        </Button>
      </main>
    </CustomerFrame>
  )
}
