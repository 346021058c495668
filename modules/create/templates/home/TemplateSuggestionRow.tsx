import { projectKinds } from '~/shared/editor/projects/projectKinds'
import { Tag } from '~/shared/ui/Tag'

type Props = { name: string; collection?: string; onClick: () => void }

export function TemplateSuggestionRow({ name, collection, onClick }: Props) {
  const { icon: Icon } = projectKinds.design
  return (
    <button
      type="button"
      onClick={onClick}
      className="flex h-10 w-full items-center gap-2.5 rounded-sm px-2.5 text-start text-sm hover:bg-accent focus:bg-accent focus:outline-none"
    >
      <Icon size={16} className="shrink-0 text-muted-foreground" aria-hidden />
      <span className="min-w-0 flex-1 truncate">{name}</span>
      {collection && (
        <span className="max-w-30 shrink-0 truncate">
          <Tag>{collection}</Tag>
        </span>
      )}
    </button>
  )
}
