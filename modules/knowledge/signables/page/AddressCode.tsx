/*
 * Stands before a document until the recipient has entered the code from a mail. Two calls drive
 * it: the first sends a code and brings up the box for it, the second checks what was typed as
 * soon as it is complete. A right code runs `onProven`, which is left to the caller; a wrong or
 * used-up one shows a problem under the same box. Asking again empties the box and forgets the
 * last answer.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenedSignable } from '~/packages/core/signing/openedSignable'
import { CustomerFrame, mainOnGround } from '~/shared/sharing/CustomerFrame'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { askForCode, enterCode } from './recipientCalls'

/**
 * `onProven` returns a promise because the check waits for it.
 */
type Props = { access: LinkAccess; opened: OpenedSignable; onProven: () => Promise<unknown> }

/** Asks for the code from a mail to the recipient before the document is shown. */
export function AddressCode({ access, opened, onProven }: Props) {
  const { t } = useTranslation('signing')
  const { document: title, workspace, color, recipient } = opened
  const [code, setCode] = useState('')
  const send = useMutation({
    mutationFn: () => askForCode(access),
    onSuccess: () => {
      setCode('')
      // Clears the verdict on the old code, which would otherwise stand beside the new one.
      // `check` is declared further down, but this runs after the render, when it exists.
      check.reset()
    },
    meta: { failureTitle: t('notTexted', 'The code could not be sent') },
  })
  const check = useMutation({
    // Waits for `onProven` before it ends, so the box stays disabled until the caller is done. If
    // `onProven` fails, the check counts as failed too.
    mutationFn: async (typed: string) => {
      const { success, isOver } = await enterCode(access, typed)
      if (success) await onProven()
      return { success, isOver }
    },
    meta: { failureTitle: t('notChecked', 'The code could not be checked') },
  })
  // Being over is asked first: such a code may be unsuccessful as well, and “That is not the code”
  // would invite another try with it. Before any answer there is no data and so no problem.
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
          <p className="mt-2 text-base wrap-anywhere text-muted-foreground">
            {send.isSuccess
              ? t('signLinkSign.codeText', 'We have sent a code with six digits to {{email}}.', {
                  email: recipient.email,
                })
              : t('signable.codeText', 'Before “{{document}}” opens, we send a code to {{email}}.', {
                  document: title,
                  email: recipient.email,
                })}
          </p>
        </div>
        {send.isSuccess && (
          <OneTimeCode
            autoFocus
            label={t('signLinkSign.code', 'Code from the mail')}
            value={code}
            onChange={(typed) => {
              setCode(typed)
              // The message goes with the first change after an answer, so it does not stand
              // beside a code it was not meant for.
              if (check.data) check.reset()
            }}
            onComplete={check.mutate}
            problem={problem}
            disabled={check.isPending}
          />
        )}
        <Button
          size="lg"
          variant={send.isSuccess ? 'ghost' : 'primary'}
          loading={send.isPending}
          onClick={() => send.mutate()}
        >
          {send.isSuccess ? t('codeAgain', 'Send a new code') : t('signable.sendCode', 'Send the code')}
        </Button>
      </main>
    </CustomerFrame>
  )
}
