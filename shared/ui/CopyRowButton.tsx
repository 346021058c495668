import { Copy } from 'lucide-react'

type Props = { title: string; onClick: () => void; /** It has just been copied. */ copied: boolean }

/** One line that a click copies. */
export function CopyRowButton({ title, onClick, copied }: Props) {
  return (
    <button
      type="button"
      onClick={onClick}
      className="ring-inset-focus flex h-8 pointer-coarse:h-11 w-full min-w-0 items-center gap-2 rounded-sm px-2 text-start text-sm hover:bg-hover"
    >
      <Copy size={14} className="shrink-0 text-muted-foreground" aria-hidden />
      <span className="min-w-0 flex-1 truncate">{title}</span>
      {copied && <span className="text-green-text">✓</span>}
    </button>
  )
}
