import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenedSigning } from '~/packages/core/signing/openedSigning'
import { CustomerFrame, mainOnGround } from '~/shared/sharing/CustomerFrame'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { askForCode, enterCode } from './signerCalls'

type Props = { access: LinkAccess; signing: OpenedSigning; onProven: () => Promise<unknown> }

/** Asks for the code from a text message before the document is shown. */
export function CodeQuestion({ access, signing, onProven }: Props) {
  const { t } = useTranslation('signing')
  const { document: title, workspace, color, signer } = signing
  const [code, setCode] = useState('')
  const send = useMutation({
    mutationFn: () => askForCode(access),
    onSuccess: () => {
      setCode('')
      check.reset()
    },
    meta: { failureTitle: t('notTexted', 'The code could not be sent') },
  })
  const check = useMutation({
    mutationFn: async (typed: string) => {
      const { success, isOver } = await enterCode(access, typed)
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
    <CustomerFrame {...{ title, workspace, color }} look={signing}>
      <main
        className={classes(
          'mx-auto grid w-full max-w-100 flex-1 content-center justify-items-center gap-5 px-4 py-12 text-center',
          mainOnGround,
        )}
      >
        <div>
          <h1 className="heading text-2xl">{t('codeTitle', 'Show that it is you')}</h1>
          <p className="mt-2 text-base text-muted-foreground">
            {t('codeText', 'The sender wants a code from a text message before “{{document}}” opens.', {
              document: title,
            })}
          </p>
        </div>
        {send.isSuccess && (
          <OneTimeCode
            autoFocus
            label={t('codeSent', 'Code sent to the number that ends in {{end}}', { end: signer.phoneEnd })}
            value={code}
            onChange={setCode}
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
          {send.isSuccess
            ? t('codeAgain', 'Send a new code')
            : t('sendCode', 'Text a code to ••{{end}}', { end: signer.phoneEnd })}
        </Button>
      </main>
    </CustomerFrame>
  )
}
