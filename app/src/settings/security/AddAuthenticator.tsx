import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { Dialog } from '~/shared/ui/Dialog'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

const { mfa } = backendClient.auth

type Props = {
  /** What the other factors of the account are called. */
  taken: string[]
  onClose: () => void
  onChange: () => void
}

function freeName(usual: string, taken: string[]): string {
  let [name, number] = [usual, 1]
  while (taken.includes(name)) name = `${usual} ${++number}`
  return name
}

/** Joins an authenticator app to the account. Nothing changes before its first code is entered. */
export function AddAuthenticator({ taken, onClose, onChange }: Props) {
  const { t } = useTranslation('ui-settings')
  const [name, setName] = useState(() => freeName(t('security.authenticatorApp', 'Authenticator app'), taken))
  const [code, setCode] = useState('')
  const begin = useMutation({
    mutationFn: async () => {
      const { data, error } = await mfa.enroll({ factorType: 'totp', friendlyName: name.trim() })
      if (error) throw error
      return data
    },
    meta: { tellsFailure: true },
  })
  const factor = begin.data
  const verify = useMutation({
    mutationFn: async (digits: string) => {
      const { error } = await mfa.challengeAndVerify({ factorId: factor?.id ?? '', code: digits })
      if (error) throw error
    },
    meta: { tellsFailure: true },
    onSuccess: () => {
      showToast({ title: t('security.authenticatorAdded', 'Signing in now asks for a code') })
      onChange()
      onClose()
    },
    onError: () => setCode(''),
  })
  const leave = () => {
    if (factor && !verify.isSuccess) void mfa.unenroll({ factorId: factor.id }).then(onChange)
    onClose()
  }

  if (!factor) {
    return (
      <Dialog
        size="sm"
        title={t('security.addAuthenticator', 'Add authenticator app')}
        text={t('security.authenticatorText', 'An app on your phone that shows a new code every half minute.')}
        onClose={onClose}
        action={{
          label: t('security.goOn', 'Continue'),
          onClick: () => begin.mutate(),
          loading: begin.isPending,
          disabled: !name.trim(),
        }}
      >
        <TextField
          label={t('security.factorName', 'Name')}
          help={t('security.factorNameHelp', 'So that you can recognize it')}
          value={name}
          onChange={setName}
          problem={begin.error?.message}
        />
      </Dialog>
    )
  }
  return (
    <Dialog
      size="sm"
      title={t('security.scan', 'Scan the code with your app')}
      onClose={leave}
      action={{
        label: t('security.finish', 'Finish'),
        onClick: () => verify.mutate(code),
        loading: verify.isPending,
        disabled: code.length !== 6,
      }}
    >
      <div className="grid justify-items-center gap-4">
        <img
          src={factor.totp.qr_code}
          alt={t('security.qrCode', 'Code to scan')}
          className="size-44 rounded-md bg-white p-2"
        />
        <p className="text-center text-xs text-muted-foreground">
          {t('security.typeSecret', 'Or type this key into the app:')}{' '}
          <code dir="ltr" className="font-medium wrap-anywhere text-foreground select-all">
            {factor.totp.secret}
          </code>
        </p>
        <OneTimeCode
          label={t('security.firstCode', 'The six digits that the app shows')}
          value={code}
          onChange={setCode}
          onComplete={(digits) => verify.mutate(digits)}
          problem={code ? undefined : verify.error?.message}
        />
      </div>
    </Dialog>
  )
}
