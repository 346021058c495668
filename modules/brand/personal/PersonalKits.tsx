import { comma } from '~/packages/core/languages/comma'
import { Pencil, Plus, SwatchBook, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { brandColorsOf } from '~/packages/core/brand/brandKitEdits'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  useCreatePersonalAsset,
  useDeletePersonalAsset,
  useUpdatePersonalAsset,
} from '~/shared/brand/assets/useBrandAssets'
import { PalettePreview } from '~/shared/brand/assets/PalettePreview'
import { personalKitClass } from '~/shared/brand/personalKit'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { NewPersonalKitDialog } from './NewPersonalKitDialog'
import { PersonalKitAssetTile } from './PersonalKitAssetTile'
import { PersonalNameDialog } from './PersonalNameDialog'
import { usePersonalAssetsForKits, usePersonalKits, type PersonalKit } from './usePersonalKits'

/** A person's own kits: what belongs together, whatever its class. */
export function PersonalKits() {
  const { t } = useTranslation('brand')
  const kits = usePersonalKits()
  const create = useCreatePersonalAsset({ failureTitle: t('personal.kitNotCreated', 'The kit could not be created') })
  const [isNaming, setNaming] = useState(false)
  const [name, setName] = useState('')
  const confirm = () =>
    create.mutate(
      { name: name.trim(), asset_class: personalKitClass, data: { assets: [] } },
      {
        onSuccess: () => {
          setNaming(false)
          setName('')
        },
      },
    )
  const add = (
    <Button variant="primary" icon={Plus} onClick={() => setNaming(true)}>
      {t('studio:myAssets.createPersonalBrandKit', 'New Brand Kit')}
    </Button>
  )
  return (
    <>
      <QueryView
        query={kits}
        errorTitle={t('personal.kitsFailed', 'Your kits could not be loaded')}
        empty={
          <EmptyState
            icon={SwatchBook}
            title={t('personal.noKits', 'No kits yet')}
            text={t('personal.kitsText', 'Keep together what you use together')}
            actions={add}
          />
        }
      >
        {(all) => (
          <div className="grid gap-8">
            <div className="flex justify-end">{add}</div>
            {all.map((kit) => (
              <KitRow key={kit.id} kit={kit} />
            ))}
          </div>
        )}
      </QueryView>
      <NewPersonalKitDialog
        open={isNaming}
        onOpenChange={setNaming}
        name={name}
        onNameChange={setName}
        onConfirm={confirm}
        isCreating={create.isPending}
      />
    </>
  )
}

function KitRow({ kit }: { kit: PersonalKit }) {
  const { t } = useTranslation('brand')
  const { data: assets } = usePersonalAssetsForKits()
  const update = useUpdatePersonalAsset({ failureTitle: t('personal.kitNotChanged', 'The kit could not be changed') })
  const remove = useDeletePersonalAsset({ failureTitle: t('personal.notDeleted', 'This could not be deleted') })
  const { id, name, assetIds, colors, fonts } = kit
  const hasColors = brandColorsOf(colors).length > 0
  const [isNaming, setNaming] = useState(false)
  const put = (assets: string[]) => update.mutate({ id, data: { assets } })
  const inside = assetIds.flatMap((assetId) => assets?.get(assetId) ?? [])
  const others = [...(assets?.values() ?? [])].filter((asset) => !assetIds.includes(asset.id))
  const askToDelete = async () => {
    const question = {
      title: t('personal.deleteTitle', 'Delete “{{name}}”?', { name }),
      text:
        hasColors || fonts.length > 0
          ? t('personal.deleteKitLooks', 'Its colors and fonts are deleted, too. Your files stay in My Brand.')
          : t('personal.deleteKitText', 'What is in it stays in My Brand.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    }
    if (await askToConfirm(question)) remove.mutate(id)
  }
  return (
    <section>
      <div className="mb-3 flex items-center gap-2">
        <h2 className="min-w-0 flex-1 truncate text-sm font-semibold">{name}</h2>
        <DropdownMenu
          trigger={
            <Button size="sm" icon={Plus} disabled={others.length === 0} loading={update.isPending}>
              {t('personal.putIn', 'Add')}
            </Button>
          }
          entries={others.map((asset) => ({ label: asset.name, onSelect: () => put([...assetIds, asset.id]) }))}
        />
        <MoreMenu
          name={name}
          entries={[
            { label: t('personal.rename', 'Rename'), icon: Pencil, onSelect: () => setNaming(true) },
            { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void askToDelete() },
          ]}
        />
      </div>
      {(hasColors || fonts.length > 0) && (
        <p className="mb-3 flex flex-wrap items-center gap-3 text-xs text-muted-foreground">
          {hasColors && <PalettePreview data={colors} />}
          {fonts.map(({ family }) => family).join(comma())}
        </p>
      )}
      {inside.length > 0 ? (
        <ul className="flex flex-wrap gap-4">
          {inside.map((asset) => (
            <PersonalKitAssetTile
              key={asset.id}
              asset={{ ...asset, data: asset.data ?? {} }}
              isBusy={update.isPending}
              onRemove={() => put(assetIds.filter((one) => one !== asset.id))}
            />
          ))}
        </ul>
      ) : (
        !hasColors &&
        fonts.length === 0 && (
          <p className="text-sm text-subtle-foreground">{t('personal.emptyKit', 'Nothing in here yet')}</p>
        )
      )}
      {isNaming && (
        <PersonalNameDialog
          title={t('personal.renameKit', 'Rename kit')}
          action={t('personal.rename', 'Rename')}
          name={name}
          isSaving={update.isPending}
          onSave={(next) => update.mutate({ id, name: next }, { onSuccess: () => setNaming(false) })}
          onClose={() => setNaming(false)}
        />
      )}
    </section>
  )
}
