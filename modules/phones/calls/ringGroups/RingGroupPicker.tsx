/*
 * Offers the ring groups of a workspace in a select, with a first choice for having none, and
 * cannot be used until they have loaded.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { FieldWords } from '~/shared/ui/FormField'
import { Select } from '~/shared/ui/Select'
import { useRingGroups } from './ringGroupsData'

/**
 * Stands for null inside the select, whose options have strings as values. It is turned back into
 * null on the way out, so the parent does not get to see it.
 */
const none = '__none__'

type Props = FieldWords & {
  workspaceId: string
  value: string | null
  onChange: (groupId: string | null) => void
  disabled?: boolean
}

/** One of the ring groups of the workspace, or none. */
export function RingGroupPicker({ workspaceId, value, onChange, disabled, ...words }: Props) {
  const { t } = useTranslation('comms')
  const { data: groups = [], isLoading } = useRingGroups(workspaceId)
  return (
    <Select
      {...words}
      placeholder={t('ringGroup.pickerPlaceholder', 'Select a ring group')}
      options={[
        { value: none, label: t('ringGroup.pickerNone', 'No ring group') },
        ...groups.map(({ id, name }) => ({ value: id, label: name })),
      ]}
      value={value ?? none}
      onChange={(chosen) => onChange(chosen === none ? null : chosen)}
      disabled={disabled || isLoading}
    />
  )
}
