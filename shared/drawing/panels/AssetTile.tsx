import { useQuery } from '@tanstack/react-query'
import { Ellipsis } from 'lucide-react'
import { type DragEvent, memo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { isPaleSignQuery } from '~/shared/brand/readLogo'
import { classes } from '~/shared/ui/classes'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'

type Props = {
  name: string
  description: string
  address: string
  /** A sign rather than a picture: it may be made for dark grounds. */
  isSign: boolean
  entries: MenuEntry[]
  onAdd: () => void
  onDrag: (event: DragEvent) => void
}

/** A picture of the library: a click puts it on the page, dragging says where. */
export const AssetTile = memo(function AssetTile(props: Props) {
  const { name, description, address, isSign, entries, onAdd, onDrag } = props
  const { t } = useTranslation('editor')
  const { data: isPale } = useQuery({ ...isPaleSignQuery(address), enabled: isSign && address !== '' })
  return (
    <ContextMenu entries={entries}>
      <div className="group/tile relative aspect-square p-1">
        <button
          type="button"
          draggable
          title={description ? `${name}\n${description}` : name}
          aria-label={description ? `${name}: ${description}` : name}
          onClick={onAdd}
          onDragStart={onDrag}
          className={classes(
            'size-full overflow-hidden rounded-md p-1 ring-1 ring-border transition-shadow hover:ring-2 hover:ring-primary',
            isPale ? 'bg-frame' : 'bg-white',
          )}
        >
          {address && (
            <img
              src={toRenderImageUrl(address, 256)}
              alt=""
              draggable={false}
              loading="lazy"
              className="size-full object-contain"
              onError={({ currentTarget }) => {
                // Once: what cannot be made smaller is shown as it is.
                if (currentTarget.src !== address && !currentTarget.dataset.isWhole) {
                  currentTarget.dataset.isWhole = 'true'
                  currentTarget.src = address
                }
              }}
            />
          )}
        </button>
        <span className="absolute end-2 top-2 opacity-0 group-focus-within/tile:opacity-100 group-hover/tile:opacity-100 pointer-coarse:opacity-100">
          <DropdownMenu
            align="end"
            entries={entries}
            trigger={
              <button
                type="button"
                aria-label={t('assets.more', 'More for {{name}}', { name })}
                className="flex size-5 items-center justify-center rounded-sm bg-raised text-muted-foreground shadow-sm hover:text-foreground"
              >
                <Ellipsis size={14} aria-hidden />
              </button>
            }
          />
        </span>
      </div>
    </ContextMenu>
  )
})
