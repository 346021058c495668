import { Plus } from 'lucide-react'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'

/** The one thing that a page is for. On phones its sign is enough, so that the title has room. */
export function AddButton({ label, onClick }: { label: string; onClick: () => void }) {
  return (
    <>
      <span className="hidden md:contents">
        <Button variant="primary" icon={Plus} onClick={onClick}>
          {label}
        </Button>
      </span>
      <span className="contents md:hidden">
        <IconButton variant="primary" icon={Plus} label={label} onClick={onClick} />
      </span>
    </>
  )
}
