import { Plus } from 'lucide-react'
import { Button } from '~/shared/ui/Button'

type Tool = {
  /** One word: there is little room. */
  name: string
  label: string
  onClick: () => void
}

/**
 * What can be added to a part of the sheet. It stands below the name of the part, where nothing has to move for it; on narrow
 * pages above the content.
 */
export const SheetTools = ({ tools }: { tools: Tool[] }) => (
  <span className="flex w-full flex-wrap gap-2 max-lg:mb-3 lg:absolute lg:start-0 lg:top-9 lg:w-31 lg:flex-col lg:items-start lg:gap-1.5">
    {tools.map(({ name, label, onClick }) => (
      <Button key={label} size="xs" icon={Plus} aria-label={label} onClick={onClick}>
        {name}
      </Button>
    ))}
  </span>
)
