import type { LucideIcon } from 'lucide-react'
import type { ComponentProps } from 'react'
import { Tooltip } from '~/shared/ui/Tooltip'
import { keepFocus } from '~/shared/writing/keepFocus'

type Props = Omit<ComponentProps<'button'>, 'className' | 'title' | 'children'> & {
  icon: LucideIcon
  /** Below the sign. */
  label: string
  title?: string
  /** Of a button that is on or off. */
  isActive?: boolean
  /** Says that it opens something. */
  caret?: LucideIcon
}

/** A button of the ribbon as high as its band. The press leaves focus and selection in the text. */
export function RibbonButton({ icon: Icon, label, title, isActive, caret: Caret, ...button }: Props) {
  const drawn = (
    <button
      type="button"
      aria-pressed={isActive}
      {...keepFocus}
      {...button}
      className="flex h-14 min-w-14 flex-col items-center justify-center gap-1.5 rounded-md px-2 text-xs whitespace-nowrap hover:bg-hover disabled:opacity-50 aria-pressed:bg-primary-soft aria-pressed:text-primary-text"
    >
      <Icon size={18} aria-hidden />
      <span className="flex items-center gap-0.5">
        {label}
        {Caret && <Caret size={12} className="text-muted-foreground" aria-hidden />}
      </span>
    </button>
  )
  return title ? <Tooltip text={title}>{drawn}</Tooltip> : drawn
}
