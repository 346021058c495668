import type { LucideIcon } from 'lucide-react'
import { useNavigate } from 'react-router'
import { Button } from '~/shared/ui/Button'

type Props = { label: string; icon: LucideIcon; href: string }

/** The second way to begin where a list is still empty: with another kind of record. */
export function OtherStart({ label, icon, href }: Props) {
  const navigate = useNavigate()
  return (
    <Button icon={icon} onClick={() => void navigate(href)}>
      {label}
    </Button>
  )
}
