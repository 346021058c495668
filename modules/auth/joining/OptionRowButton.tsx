/*
 * Draws a wide button with an icon, a title and a subtitle, and runs the given action on a click.
 */
import { ChevronRight, type LucideIcon } from 'lucide-react'

type Props = { icon: LucideIcon; title: string; subtitle: string; action: () => void }

/** One of a few ways to go on, with a word about whom it is for. */
export function OptionRowButton({ icon: Icon, title, subtitle, action }: Props) {
  // The explicit button type keeps a click from submitting a form around it. The arrow is mirrored
  // in right-to-left languages, so that it still points onward.
  return (
    <button
      type="button"
      onClick={action}
      className="flex items-center gap-3 rounded-lg border bg-card p-3 text-start shadow-xs hover:bg-hover"
    >
      <span className="flex size-9 items-center justify-center rounded-md bg-primary-soft text-primary-text">
        <Icon size={18} aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block text-base font-semibold">{title}</span>
        <span className="block text-sm text-muted-foreground">{subtitle}</span>
      </span>
      <ChevronRight size={16} className="text-subtle-foreground rtl:-scale-x-100" aria-hidden />
    </button>
  )
}
