import { KeyRound, TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { createVault, type VaultOwner } from '~/modules/legal/vault/keys/ownKeys'
import { useVaultAct } from '~/modules/legal/vault/useVaultAct'
import { GateCard } from './GateCard'
import { PassphraseFields, usePassphraseForm } from './PassphraseFields'

/** For whoever opens the passwords of a workspace for the first time. */
export function VaultSetup({ owner, workspaceName }: { owner: VaultOwner; workspaceName: string }) {
  const { t } = useTranslation('passwords')
  const form = usePassphraseForm()
  const { isBusy, act } = useVaultAct(t('setup.failed', 'Your passphrase could not be saved'))
  const create = () => {
    if (!isBusy && form.check()) void act(() => createVault(owner, form.values.passphrase))
  }
  return (
    <GateCard
      icon={KeyRound}
      title={t('setup.title', 'Choose a passphrase')}
      text={t('setup.text', 'It opens your passwords in {{workspace}}, on this device and all others.', {
        workspace: workspaceName,
      })}
      onSubmit={create}
    >
      <PassphraseFields form={form} />
      <p className="flex gap-2.5 rounded-md bg-amber-soft p-3 text-sm text-amber-text">
        <TriangleAlert size={16} className="mt-0.5 shrink-0" aria-hidden />
        {t(
          'setup.noReset',
          'Nobody can reset it, neither your administrators nor we. Write it down and keep it in a safe place.',
        )}
      </p>
      <Button type="submit" variant="primary" loading={isBusy}>
        {t('setup.action', 'Save passphrase')}
      </Button>
    </GateCard>
  )
}
