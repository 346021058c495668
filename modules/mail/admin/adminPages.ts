/*
 * Holds the one list from which the console's page ids, their type and their addresses follow. A
 * page added to the list is accepted by `addressOfPage` at once.
 */
import { AtSign, FileText, Globe, IdCard, Inbox, LayoutGrid, ScrollText, UserRound, UsersRound } from 'lucide-react'
import { text } from '~/packages/core/text'

export const mailAdminAddress = '/intelligence/mail/admin'

/** The pages of the console, as its list has them. The first one has no name in the address. */
export const adminPages = [
  { id: '', icon: LayoutGrid, label: text('mailAdmin:overview.title', 'Overview') },
  { id: 'accounts', icon: Inbox, label: text('mailAdmin:accounts.title', 'Mailboxes') },
  { id: 'groups', icon: UsersRound, label: text('mailAdmin:groups.title', 'Groups') },
  { id: 'aliases', icon: AtSign, label: text('mailAdmin:aliases.title', 'Further addresses') },
  { id: 'domains', icon: Globe, label: text('mailAdmin:domains.title', 'Domains') },
  { id: 'audit', icon: ScrollText, label: text('mailAdmin:audit.title', 'Log') },
  { id: 'members', icon: UserRound, label: text('mailAdmin:members.title', 'Members') },
  { id: 'cards', icon: IdCard, label: text('mailAdmin:cards.title', 'Digital cards') },
  { id: 'templates', icon: FileText, label: text('mailAdmin:templates.title', 'Templates') },
] as const

/**
 * `as const` keeps the ids as literals, so this is a union of them and not just `string`.
 */
export type AdminPageId = (typeof adminPages)[number]['id']

/**
 * 'groups' gives '/intelligence/mail/admin/groups'; the empty id gives the bare address, without a
 * slash at its end.
 */
export const addressOfPage = (id: AdminPageId) => (id ? `${mailAdminAddress}/${id}` : mailAdminAddress)
