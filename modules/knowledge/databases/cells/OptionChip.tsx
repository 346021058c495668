import type { Option } from '~/modules/knowledge/databases/databases'

type Props = { option: Pick<Option, 'name' | 'color'>; /** With a dot, as a state has one. */ isState?: boolean }

/** A choice in its own colour, on a faint tint of it. Towards the colour of the text, so that it can be read on any ground. */
export function OptionChip({ option: { name, color }, isState }: Props) {
  return (
    <span
      style={{ color: `color-mix(in oklab, ${color} 65%, hsl(var(--foreground)))`, backgroundColor: `${color}20` }}
      className={`inline-flex h-5 max-w-full shrink-0 items-center gap-1.5 text-xs font-medium ${isState ? 'rounded-full px-2' : 'rounded-xs px-1.5'}`}
    >
      {isState && <span style={{ backgroundColor: color }} className="size-1.5 shrink-0 rounded-full" />}
      <span className="truncate">{name}</span>
    </span>
  )
}
