import { text, type Text } from '~/packages/core/text'

/** Whoever looks after a channel, as the one who made it does, is its administrator. */
export const chatRoles = ['owner', 'admin', 'lead', 'member'] as const
export type ChatRole = (typeof chatRoles)[number]

type Right = { id: string; label: Text; roles: readonly ChatRole[] }

const leading = ['owner', 'admin', 'lead'] as const

/** Who may do what. The database decides it; a test asks it for each of these. */
export const chatRights: Right[] = [
  { id: 'create', label: text('chat:admin.mayCreate', 'Create channels'), roles: chatRoles },
  { id: 'add', label: text('chat:admin.mayAdd', 'Add people to a channel'), roles: chatRoles },
  { id: 'remove', label: text('chat:admin.mayRemove', 'Remove people from a channel'), roles: leading },
  { id: 'rename', label: text('chat:admin.mayRename', 'Change the name and topic of a channel'), roles: leading },
  { id: 'pin', label: text('chat:admin.mayPin', 'Pin messages in a channel'), roles: leading },
  { id: 'archive', label: text('chat:admin.mayArchive', 'Archive and restore channels'), roles: ['owner', 'admin'] },
  { id: 'delete', label: text('chat:admin.mayDelete', 'Delete channels'), roles: ['owner', 'admin'] },
  { id: 'general', label: text('chat:admin.mayArchiveGeneral', 'Archive #general'), roles: ['owner'] },
  { id: 'reword', label: text('chat:admin.mayReword', 'Change or delete what others wrote'), roles: [] },
]
