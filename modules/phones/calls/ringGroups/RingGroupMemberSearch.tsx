import { Phone } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useMemberSearch } from '~/packages/core/people/useMemberSearch'
import type { FieldWords } from '~/shared/ui/FormField'
import { OptionField } from '~/shared/ui/OptionField'
import type { Option } from '~/shared/ui/options'

type Props = FieldWords & {
  /** Who is not offered, as those who belong to the group already. */
  excludeUserIds: string[]
  value?: string | null
  onChange: (userId: string) => void
  /** What is typed as a number outside, as it is dialled; undefined for what is none. */
  readNumber: (text: string) => string | undefined
  onNumber: (number: string) => void
}

/** Finds colleagues by name. A number that somebody types is offered as it is. */
export function RingGroupMemberSearch({ excludeUserIds, value, onChange, readNumber, onNumber, ...words }: Props) {
  const { t } = useTranslation('comms')
  const [search, setSearch] = useState('')
  const { members, isLoading } = useMemberSearch({ search })
  const people = members
    .filter(({ user_id }) => !excludeUserIds.includes(user_id))
    .map(({ user_id, display_name, email, avatar_url }) => ({
      value: user_id,
      label: display_name || email || user_id,
      face: { url: avatar_url },
    }))
  const number = readNumber(search)
  const found: Option[] = number ? [...people, { value: number, label: number, icon: Phone }] : people
  const nobody = { value: '', label: t('ringGroup.noMembersFound', 'No members found'), disabled: true }
  return (
    <OptionField
      {...words}
      placeholder={t('ringGroup.searchMembers', 'Search members…')}
      options={found.length > 0 || isLoading ? found : [nobody]}
      isSearching={isLoading}
      onSearch={setSearch}
      chosen={people.find((person) => person.value === value)}
      onChoose={(option) => {
        if (!option) return
        if (option.value === number) onNumber(number)
        else onChange(option.value)
      }}
    />
  )
}
