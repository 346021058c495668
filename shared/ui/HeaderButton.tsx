import type { LucideIcon } from 'lucide-react'
import { Button } from './Button'
import { IconButton } from './IconButton'

type Props = { icon: LucideIcon; label: string; disabled?: boolean; onClick: () => void }

/** The main button of a header. On phones only its icon has room there, while an empty page has enough for its words. */
export const HeaderButton = ({ label, ...button }: Props) => (
  <>
    <span className="in-data-[empty]:hidden md:hidden">
      <IconButton {...button} variant="primary" label={label} />
    </span>
    <span className="max-md:not-in-data-[empty]:hidden">
      <Button {...button} variant="primary">
        {label}
      </Button>
    </span>
  </>
)
