import type { LucideIcon } from 'lucide-react'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { useIsMobile } from '~/shared/ui/useMatchMedia'

type Props = { icon: LucideIcon; label: string; onClick: () => void }

/** The second button of a page. Phones show its icon alone, so that the title keeps its room. */
export function WideButton({ icon, label, onClick }: Props) {
  if (useIsMobile()) return <IconButton icon={icon} label={label} onClick={onClick} />
  return (
    <Button icon={icon} onClick={onClick}>
      {label}
    </Button>
  )
}
