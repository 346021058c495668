import { Lock } from 'lucide-react'
import { useState } from 'react'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { VaultUserKeys } from '~/packages/core/vault/vaultKeys'
import { Button } from '~/shared/ui/Button'
import { PasswordField } from '~/shared/ui/PasswordField'
import { unlockVault, type VaultOwner } from '~/modules/legal/vault/keys/ownKeys'
import { GateCard } from './GateCard'

const StartAnewDialog = nextPart(() => import('./StartAnewDialog').then((file) => file.StartAnewDialog))

type Props = { owner: VaultOwner; keys: VaultUserKeys; workspaceName: string }

export function VaultUnlock({ owner, keys, workspaceName }: Props) {
  const { t } = useTranslation('passwords')
  const [passphrase, setPassphrase] = useState('')
  const [isBusy, setBusy] = useState(false)
  const [isWrong, setWrong] = useState(false)
  const [isForgotten, setForgotten] = useState(false)
  const unlock = async () => {
    if (isBusy || !passphrase) return
    setBusy(true)
    const isOpen = await unlockVault(owner, keys, passphrase).finally(() => setBusy(false))
    setWrong(!isOpen)
  }
  return (
    <>
      <GateCard
        icon={Lock}
        title={t('unlock.title', 'Your passwords are locked')}
        text={t('unlock.text', 'Enter your passphrase for {{workspace}}.', { workspace: workspaceName })}
        onSubmit={() => void unlock()}
      >
        <PasswordField
          autoFocus
          autoComplete="off"
          label={t('unlock.passphrase', 'Passphrase')}
          value={passphrase}
          onChange={(typed) => {
            setPassphrase(typed)
            setWrong(false)
          }}
          problem={isWrong ? t('unlock.wrong', 'This is not your passphrase. Check capitals and spaces') : undefined}
        />
        <div className="flex flex-wrap items-center justify-between gap-2">
          <Button variant="link" onClick={() => setForgotten(true)}>
            {t('unlock.forgotten', 'Forgot your passphrase?')}
          </Button>
          <Button type="submit" variant="primary" loading={isBusy} disabled={!passphrase}>
            {t('unlock.action', 'Unlock')}
          </Button>
        </div>
      </GateCard>
      {isForgotten && <StartAnewDialog owner={owner} onClose={() => setForgotten(false)} />}
    </>
  )
}
