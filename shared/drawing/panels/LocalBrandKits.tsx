import { SwatchBook } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { localKits, useLocalBrandKits } from '~/shared/brand/localBrandKits'
import { useOfferLocalKits } from '~/shared/brand/useBrandKits'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { KitColors } from './KitColors'
import { NewColor } from './NewColor'

/** Colours at hand for somebody who is not signed in. */
export function LocalBrandKits() {
  const { t } = useTranslation('editor')
  const kits = useLocalBrandKits()
  if (kits.length === 0) {
    return (
      <EmptyState
        size="panel"
        icon={SwatchBook}
        title={t('common:canvas.brandKits.noBrandKitsYet', 'No brand kits yet')}
        text={t('brand.localKits', 'Colors that you add stay in this browser until you sign in')}
        actions={
          <Button size="sm" loading={false} onClick={() => localKits.create(t('brand.firstKit', 'Brand'))}>
            {t('common:canvas.brandKits.createBrandKit', 'Create brand kit')}
          </Button>
        }
      />
    )
  }
  return kits.map((kit) => (
    <section key={kit.id} className="px-4 pb-5">
      <h3 className="truncate pb-2 text-sm font-medium">{kit.name}</h3>
      <KitColors colors={kit.colors} />
      <NewColor
        onAdd={(name, value, onAdded) => {
          localKits.update({ ...kit, colors: [...kit.colors, { name, value, role: 'custom' }] })
          onAdded()
        }}
      />
    </section>
  ))
}

/** What somebody made before signing in, offered to the workspace. */
export function OfferedKits() {
  const { t } = useTranslation('editor')
  const kits = useLocalBrandKits()
  const offer = useOfferLocalKits({ failureTitle: t('brand.kitNotCreated', 'The brand kit could not be created') })
  if (kits.length === 0) return null
  return (
    <section className="mb-5 grid gap-2 rounded-md bg-muted p-3">
      <p className="text-sm">
        {t(
          'brand.offer',
          'You made colors before you signed in. Everyone here can use them once they are in the workspace.',
        )}
      </p>
      <KitColors colors={kits.flatMap(({ colors }) => colors)} />
      <div className="flex gap-2">
        <Button size="sm" loading={offer.isPending} onClick={() => offer.mutate()}>
          {t('brand.takeOffer', 'Add to workspace')}
        </Button>
        <Button size="sm" variant="ghost" onClick={() => kits.forEach(({ id }) => localKits.remove(id))}>
          {t('brand.leaveOffer', 'Discard')}
        </Button>
      </div>
    </section>
  )
}
