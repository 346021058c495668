import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { classes } from '~/shared/ui/classes'

type Props = {
  page: DesignPage
  isSelected: boolean
  /** The page as it is seen. */ thumbnail: ReactNode
  onSelect: () => void
}

/** A page to which a ground can be taken. */
export const BackgroundTransferPageThumb = ({ page: { id, name }, isSelected, thumbnail, onSelect }: Props) => (
  <button
    type="button"
    data-testid={`bg-transfer-page-thumb-${id}`}
    aria-pressed={isSelected}
    onClick={onSelect}
    className={classes(
      'relative block w-full overflow-hidden rounded-md bg-muted text-start',
      isSelected ? 'ring-2 ring-primary' : 'ring-1 ring-border hover:ring-foreground/30',
    )}
  >
    {thumbnail}
    <span className="block truncate border-t bg-card px-2 py-1 text-xs">{name}</span>
    {isSelected && (
      <span className="absolute end-1.5 top-1.5 flex size-5 items-center justify-center rounded-full bg-primary text-primary-foreground">
        <Check size={12} aria-hidden />
      </span>
    )}
  </button>
)
