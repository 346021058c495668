import { MapPin } from 'lucide-react'

/** Where a guest sits. */
export const TableMark = ({ name }: { name: string }) => (
  <span className="flex h-8 shrink-0 items-center gap-1.5 rounded-full bg-muted px-3 text-sm font-medium">
    <MapPin size={14} className="text-muted-foreground" aria-hidden />
    {name}
  </span>
)
