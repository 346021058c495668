import type { LucideIcon } from 'lucide-react'
import { Button } from './Button'
import { IconButton } from './IconButton'

type Props = { icon: LucideIcon; label: string; variant?: 'ghost'; onClick: () => void }

/** A button beside the main one of a header. On phones only its icon has room there. */
export const SideButton = ({ label, variant, ...button }: Props) => (
  <>
    <span className="sm:hidden">
      <IconButton {...button} label={label} />
    </span>
    <span className="max-sm:hidden">
      <Button {...button} variant={variant}>
        {label}
      </Button>
    </span>
  </>
)
