/*
 * Draws the heading of a review section, a muted icon beside the title, with a line of description
 * beneath it when one is given.
 */
import type { LucideIcon } from 'lucide-react'

type Props = { icon: LucideIcon; title: string; description?: string }

export const ReviewSectionHeader = ({ icon: Icon, title, description }: Props) => (
  <header className="mb-3 flex items-start gap-2.5">
    <Icon size={16} aria-hidden className="mt-1 shrink-0 text-muted-foreground" />
    <div className="min-w-0">
      <h3 className="heading text-lg">{title}</h3>
      {description && <p className="text-sm text-muted-foreground">{description}</p>}
    </div>
  </header>
)
