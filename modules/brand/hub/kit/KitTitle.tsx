/*
 * Shows the name of the kit with its marks, and either a menu to the other kits or a field to
 * rename it. `onRename` decides between the two. Choosing a kit only writes its id to the address,
 * from which KitOverview picks the kit to show.
 */
import { ChevronDown, Lock } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BrandKit } from '~/shared/brand/brandKits'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Tag } from '~/shared/ui/Tag'
import { TextField } from '~/shared/ui/TextField'
import { Tooltip } from '~/shared/ui/Tooltip'

type Props = {
  kit: BrandKit
  kits: BrandKit[]
  /** Only some groups see it. */
  isRestricted: boolean
  /**
   * The name in the draft, which fills the field. The headings keep to the stored `kit.name`.
   */
  name: string
  onRename?: (name: string) => void
}

/** The name of the shown kit, from which one comes to the others. */
export function KitTitle({ kit, kits, isRestricted, name, onRename }: Props) {
  const { t } = useTranslation('brand')
  const [, setParams] = useSearchParams()
  const someSee = t('kit.someSee', 'Only for certain groups')
  // The menu is away during an edit: another kit would mount a new OneKit, and the draft would be
  // lost.
  return (
    <div className="mb-5 flex min-h-9 items-center gap-2.5">
      {onRename ? (
        <div className="w-full max-w-80">
          <h2 className="sr-only">{kit.name}</h2>
          <TextField
            label={t('kit.name', 'Name of the kit')}
            hideLabel
            maxLength={200}
            value={name}
            onChange={onRename}
          />
        </div>
      ) : (
        <h2 className="heading min-w-0 truncate text-2xl">{kit.name}</h2>
      )}
      {!onRename && kits.length > 1 && (
        <DropdownMenu
          trigger={<IconButton icon={ChevronDown} iconSize={18} label={t('kit.change', 'Another kit')} />}
          entries={kits.map((one) => ({
            label: one.name,
            checked: one.id === kit.id,
            // This sets the whole query string, so other parameters in the address are dropped.
            onSelect: () => setParams({ kit: one.id }),
          }))}
        />
      )}
      {kit.is_default && <Tag>{t('kit.default', 'Default')}</Tag>}
      {isRestricted && (
        <Tooltip text={someSee}>
          <Lock size={14} className="shrink-0 text-subtle-foreground" aria-label={someSee} />
        </Tooltip>
      )}
    </div>
  )
}
