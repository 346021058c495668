import { useQueries, useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import { brandKitsQuery, kitAssetsQuery } from '~/shared/brand/brandKitsData'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

/** Puts a logo, a palette or a combination into kits, or takes it out. */
export function AddToKit({ assetId, size }: { assetId: string; size?: 'sm' }) {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const { inKit } = useHubChanges()
  const { data: kits = [] } = useQuery(brandKitsQuery(workspaceId))
  const assets = useQueries({ queries: kits.map(({ id }) => kitAssetsQuery(workspaceId, id)) })
  if (kits.length === 0) return null
  const holds = (index: number) => assets[index]?.data?.some(({ id }) => id === assetId) ?? false
  const [first, ...others] = kits
  if (first && others.length === 0 && !holds(0)) {
    return (
      <Button
        size={size}
        icon={Plus}
        loading={inKit.isPending}
        onClick={() => inKit.mutate({ kitId: first.id, added: [assetId] })}
      >
        {t('addToKit', 'Add to kit')}
      </Button>
    )
  }
  const isInOne = kits.some((_, index) => holds(index))
  return (
    <DropdownMenu
      trigger={
        <Button size={size} icon={isInOne ? undefined : Plus}>
          {isInOne ? t('inKit', 'In the kit') : t('addToKit', 'Add to kit')}
        </Button>
      }
      entries={kits.map(({ id, name }, index) => ({
        label: name,
        checked: holds(index),
        onSelect: () => inKit.mutate({ kitId: id, [holds(index) ? 'removed' : 'added']: [assetId] }),
      }))}
    />
  )
}
