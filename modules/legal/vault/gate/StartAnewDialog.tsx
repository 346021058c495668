import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { startVaultAnew, type VaultOwner } from '~/modules/legal/vault/keys/ownKeys'
import { useVaultAct } from '~/modules/legal/vault/useVaultAct'
import { vaultCollectionsQuery, type VaultCollection } from '~/modules/legal/vault/vaultCollections'
import { vaultPeopleQuery, type VaultPerson } from '~/modules/legal/vault/vaultData'
import { PassphraseFields, usePassphraseForm } from './PassphraseFields'

/** Which collections open for nobody else, and which ones colleagues can open for the person again. */
export function afterNewStart(collections: VaultCollection[], people: VaultPerson[], userId: string) {
  const isHeldByOthers = ({ id }: VaultCollection) =>
    people.some((one) => one.collection_id === id && one.user_id !== userId && one.has_key && one.is_here)
  const held = collections.filter(({ wrapped_key }) => wrapped_key)
  return {
    lost: held.filter((collection) => !isHeldByOthers(collection)),
    kept: collections.filter(isHeldByOthers),
  }
}

const Names = ({ title, collections }: { title: string; collections: VaultCollection[] }) =>
  collections.length > 0 && (
    <div>
      <h3 className="text-sm font-medium">{title}</h3>
      <ul className="mt-1 text-sm text-muted-foreground">
        {collections.map(({ id, name, item_count }) => (
          <li key={id} className="flex justify-between gap-2">
            <span className="truncate">{name}</span>
            <span className="tnum">{item_count}</span>
          </li>
        ))}
      </ul>
    </div>
  )

/** For whoever forgot their passphrase: says what is lost before anything is. */
export function StartAnewDialog({ owner, onClose }: { owner: VaultOwner; onClose: () => void }) {
  const { t } = useTranslation('passwords')
  const form = usePassphraseForm()
  const collections = useQuery(vaultCollectionsQuery(owner.workspaceId))
  const people = useQuery(vaultPeopleQuery(owner.workspaceId))
  const { isBusy, act } = useVaultAct(t('anew.failed', 'Your new passphrase could not be saved'))
  const isKnown = collections.data !== undefined && people.data !== undefined
  const start = () => {
    if (isKnown && form.check()) void act(() => startVaultAnew(owner, form.values.passphrase))
  }
  return (
    <Dialog
      title={t('anew.title', 'Start over')}
      text={t('anew.text', 'Your old passphrase can’t be recovered or reset. With a new one you start over.')}
      onClose={onClose}
      action={{
        label: t('anew.action', 'Start over'),
        onClick: start,
        loading: isBusy,
        disabled: !isKnown,
        danger: true,
      }}
    >
      <div className="grid gap-4">
        <QueryView query={collections} size="panel">
          {(all) => (
            <QueryView query={people} size="panel">
              {(everybody) => {
                const { lost, kept } = afterNewStart(all, everybody, owner.userId)
                return (
                  <>
                    <Names title={t('anew.lost', 'Lost for good, as only you can open them')} collections={lost} />
                    <Names title={t('anew.kept', 'Yours again once a colleague lets you in')} collections={kept} />
                    {lost.length + kept.length === 0 && (
                      <p className="text-sm text-muted-foreground">
                        {t('anew.nothing', 'There is nothing in your vault, so nothing is lost.')}
                      </p>
                    )}
                  </>
                )
              }}
            </QueryView>
          )}
        </QueryView>
        <PassphraseFields form={form} />
      </div>
    </Dialog>
  )
}
