import { plainLetters } from '~/packages/core/languages/plainLetters'
import type { Member } from './membersData'
import { useWorkspaceMembers } from './useWorkspaceMembers'

/** Whether every word stands in the member's name, job title or address: "Åse" is found by "ase". */
function isMatch(member: Member, search: string): boolean {
  const text = plainLetters(`${member.display_name} ${member.profile?.job_title ?? ''} ${member.email}`)
  return plainLetters(search)
    .split(/\s+/)
    .every((word) => text.includes(word))
}

/** The members of the current workspace that fit a search, by the page. */
export function useMemberSearch({ page = 0, pageSize = 20, search = '' }) {
  const { members, isLoading } = useWorkspaceMembers()
  const found = members.filter((member) => isMatch(member, search.trim()))
  return { members: found.slice(page * pageSize, (page + 1) * pageSize), total: found.length, isLoading }
}
