import { useRef, type ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { unitName } from '~/shared/products/unitName'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { findItems, type PickedItem } from './items'

type Props = Pick<
  ComponentProps<typeof RecordPicker>,
  'label' | 'hideLabel' | 'placeholder' | 'size' | 'problem' | 'required'
> & {
  value: Option | null
  onChange: (option: Option | null, item?: PickedItem) => void
}

/** An item of the stock by its name or number, with what is free of it. */
export function ItemPicker({ value, onChange, ...look }: Props) {
  const { t, i18n } = useTranslation('erp')
  const workspaceId = useWorkspaceId()
  const found = useRef(new Map<string, PickedItem>())
  return (
    <RecordPicker
      {...look}
      value={value}
      find={async (text, signal) => {
        const items = await findItems(workspaceId, text, signal)
        for (const item of items) found.current.set(item.id, item)
        return items.map(({ id, name, qty_on_hand, qty_committed, uom }) => ({
          value: id,
          label: name,
          note: t('free', '{{quantity}} {{unit}} free', {
            quantity: (qty_on_hand - qty_committed).toLocaleString(i18n.language),
            unit: unitName(uom),
          }),
        }))
      }}
      onChange={(option) =>
        onChange(option && { value: option.value, label: option.label }, found.current.get(option?.value ?? ''))
      }
    />
  )
}
