import { ChevronLeft } from 'lucide-react'

/** One step back within the page. */
export function BackLink({ label, onBack }: { label: string; onBack: () => void }) {
  return (
    <button
      type="button"
      onClick={onBack}
      className="touch-target relative mb-3 -ms-1 flex items-center gap-1 rounded-xs text-sm text-muted-foreground hover:text-foreground"
    >
      <ChevronLeft size={14} className="rtl:-scale-x-100" aria-hidden />
      {label}
    </button>
  )
}
