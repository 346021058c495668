import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { BrandKit } from '~/shared/brand/brandKits'
import { brandKitsQuery } from '~/shared/brand/brandKitsData'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

type Props = {
  size?: 'sm'
  holds: (kit: BrandKit) => boolean
  /** Puts it into the kit, or takes it out of one that has it. */
  onToggle: (kit: BrandKit) => void
  isBusy: boolean
}

/** Says whether something is in a kit, and puts it there. Nothing is shown before there is a kit. */
export function KitButton({ size, holds, onToggle, isBusy }: Props) {
  const { t } = useTranslation('brand')
  const { data: kits = [] } = useQuery(brandKitsQuery(useWorkspaceId()))
  const [first, ...others] = kits
  if (!first) return null
  if (others.length === 0 && !holds(first)) {
    return (
      <Button size={size} icon={Plus} loading={isBusy} onClick={() => onToggle(first)}>
        {t('addToKit', 'Add to kit')}
      </Button>
    )
  }
  const isInOne = kits.some(holds)
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button size={size} icon={isInOne ? undefined : Plus}>
          {isInOne ? t('inKit', 'In the kit') : t('addToKit', 'Add to kit')}
        </Button>
      }
      entries={kits.map((kit) => ({ label: kit.name, checked: holds(kit), onSelect: () => onToggle(kit) }))}
    />
  )
}
