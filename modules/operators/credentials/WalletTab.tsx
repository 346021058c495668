/*
 * Lists the wallet keys of Apple and Google with their state, and lets an operator type new values
 * for several before saving them together. The query tells only whether a key is set and since
 * when, so a stored value is never shown here. What is typed lives in one form shared by both
 * sections, and a field turns from a status line into a text area once the form holds a value for
 * its key. Saving hands the whole form to saveWallet, which skips blank entries.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { appleWalletKeys, googleWalletKeys, type WalletKey } from '~/packages/core/platformKeys'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Textarea } from '~/shared/ui/Textarea'
import { walletSecretsQuery, type SecretStatus } from './credentialsData'
import { useCredentialActions } from './useCredentialActions'
import { MarkedText } from '~/shared/ui/MarkedText'

/** The keys to passes for the wallets of phones. An empty field changes nothing. */
export function WalletTab() {
  const { t } = useTranslation('admin')
  // Starts empty on purpose: a key that is absent means a closed field, while an empty string
  // means an open one with nothing typed yet.
  const form = useForm<Partial<Record<WalletKey, string>>>({})
  const { saveWallet } = useCredentialActions()
  // The form is reset only after every key was stored, so after a failure the typed values are
  // still there for another try. The empty second handler keeps the rejection of mutateAsync from
  // going unhandled; telling the operator is left to the mutation's failureTitle.
  const save = () =>
    saveWallet.mutateAsync(form.values).then(
      () => form.reset(),
      () => {},
    )
  // A plain function, not a component: declared as a component in here, it would be a new type at
  // each render, and the text areas would be mounted anew and lose focus while typing.
  const section = (title: string, keys: readonly WalletKey[], secrets: SecretStatus[]) => (
    <FormSection columns={1} title={title}>
      {keys.map((key) => (
        <SecretField
          key={key}
          secret={secrets.find((one) => one.key === key) ?? { key, configured: false }}
          value={form.values[key]}
          onChange={(value) => form.change({ [key]: value })}
        />
      ))}
    </FormSection>
  )
  return (
    <QueryView query={useQuery(walletSecretsQuery)} errorTitle={t('wallet.failed', 'The keys could not be loaded')}>
      {(secrets) => (
        <div className="max-w-form">
          <p className="mb-4 text-sm text-muted-foreground">
            {t('wallet.onlyKept', 'These keys are kept for later: nothing here makes passes yet.')}
          </p>
          {section('Apple Wallet', appleWalletKeys, secrets)}
          {section('Google Wallet', googleWalletKeys, secrets)}
          <Button
            variant="primary"
            loading={saveWallet.isPending}
            disabled={!Object.values(form.values).some((value) => value?.trim())}
            onClick={save}
          >
            {t('wallet.save', 'Save keys')}
          </Button>
        </div>
      )}
    </QueryView>
  )
}

type FieldProps = { secret: SecretStatus; value: string | undefined; onChange: (value: string) => void }

function SecretField({ secret: { key, configured, lastUpdated }, value, onChange }: FieldProps) {
  const { t } = useTranslation('admin')
  // Compare with undefined, not for truthiness. The button calls onChange(''), which opens the
  // text area, and clearing the text must leave it open. With a test such as !value the button
  // would seem to do nothing.
  if (value === undefined) {
    return (
      <div className="flex items-center gap-3 text-sm">
        <span className="min-w-0 flex-1">
          <bdi className="block truncate font-mono text-xs">{key}</bdi>
          <span className="text-xs text-muted-foreground">
            {configured && lastUpdated ? (
              <>
                <MarkedText
                  text={t('credentials.setChanged', 'Set, changed {{when}}')}
                  values={{ when: <Moment value={lastUpdated} /> }}
                />
              </>
            ) : (
              t('credentials.notSet', 'Not set')
            )}
          </span>
        </span>
        <Button
          size="sm"
          aria-label={
            configured
              ? t('credentials.replaceIt', 'Replace {{name}}', { name: key })
              : t('credentials.setIt', 'Set {{name}}', { name: key })
          }
          onClick={() => onChange('')}
        >
          {configured ? t('credentials.replace', 'Replace') : t('credentials.set', 'Set')}
        </Button>
      </div>
    )
  }
  // Starts empty even for a key that is set, because the old value is not loaded. Left blank, it
  // is not sent, and the stored key stays.
  return <Textarea label={key} data-secret autoComplete="off" value={value} onChange={onChange} />
}
