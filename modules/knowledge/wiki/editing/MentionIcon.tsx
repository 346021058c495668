import { FileText, User, Users } from 'lucide-react'
import { useState } from 'react'

type Props = { type: string; /** A sign, or the address of a picture. */ icon?: string | null }

/** Before the name of what is mentioned. */
export function MentionIcon({ type, icon }: Props) {
  const [isFailed, setFailed] = useState(false)
  if (type === 'page' && icon)
    return (
      <span aria-hidden className="w-4 shrink-0 text-center">
        {icon}
      </span>
    )
  if (type === 'user' && icon && /^(https?:|\/)/.test(icon)) {
    return isFailed ? null : (
      <img src={icon} alt="" onError={() => setFailed(true)} className="size-5 shrink-0 rounded-full object-cover" />
    )
  }
  const Icon = { team: Users, page: FileText }[type] ?? User
  return <Icon size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
}
