import type { ReactNode } from 'react'
import { Avatar, type AvatarSize } from './Avatar'

type Props = {
  people: { id: string; name: string; url?: string | null }[]
  size?: AvatarSize
  /** What follows the last face. */
  children?: ReactNode
}

/** People's faces, each lying on the one before. */
export const Faces = ({ people, size = 24, children }: Props) => (
  <span className="inline-flex shrink-0 [&>*+*]:-ms-1">
    {people.map(({ id, name, url }) => (
      <span key={id} className="flex rounded-full ring-2 ring-card">
        <Avatar name={name} url={url} size={size} isAlone />
      </span>
    ))}
    {children}
  </span>
)
