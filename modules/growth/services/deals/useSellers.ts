import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'

/** Whose deal it can be, where a workspace has several companies; none where there is nothing to choose. */
export function useSellers() {
  const { entities, selectedEntityId } = useSelectedEntity()
  const options = entities.map(({ id, entity_name, legal_name }) => ({
    value: id,
    label: entity_name || legal_name || id,
  }))
  return options.length > 1 ? { options, first: selectedEntityId } : { options: [], first: null }
}
