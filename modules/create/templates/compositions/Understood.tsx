import { ChevronDown } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { writeSize } from '~/modules/create/services/sizes/pageSize'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { ComposedWish } from './composeByRule'
import { type ContentType, contentTypes, purposes } from './designPrompt'
import { anything } from './useComposedWish'

type ChoiceProps = {
  label: string
  options: { id: string; name: string }[]
  chosen: string
  onChoose: (id: string) => void
}

function Choice({ label, options, chosen, onChoose }: ChoiceProps) {
  return (
    <DropdownMenu
      align="start"
      trigger={
        <Button size="sm" trailingIcon={ChevronDown}>
          <span className="font-normal text-muted-foreground">{label}</span>{' '}
          {options.find(({ id }) => id === chosen)?.name}
        </Button>
      }
      entries={options.map(({ id, name }) => ({ label: name, checked: id === chosen, onSelect: () => onChoose(id) }))}
    />
  )
}

/** What was understood of a wish. Another choice draws its designs anew; the words stay. */
export function Understood({ wish: { contentType, purpose } }: { wish: ComposedWish }) {
  const { t, i18n } = useTranslation('studio')
  const [, setSearch] = useSearchParams()
  const choose = (name: 'format' | 'for') => (id: string) =>
    setSearch(
      (before) => {
        const search = new URLSearchParams(before)
        search.set(name, id)
        return search
      },
      { replace: true },
    )
  const formatOf = (type: ContentType) => {
    const size = writeSize(type, i18n.language)
    return `${t(type.name.key, type.name.english)}, ${type.unit === 'px' ? size.replace(/ px$/, '') : size}`
  }
  return (
    <div className="flex flex-wrap gap-2">
      <Choice
        label={t('compositions.format', 'Format')}
        options={contentTypes.map((type) => ({ id: type.id, name: formatOf(type) }))}
        chosen={contentType.id}
        onChoose={choose('format')}
      />
      <Choice
        label={t('compositions.for', 'For')}
        options={[
          { id: anything, name: t('compositions.anything', 'Anything') },
          ...purposes.map(({ id, name }) => ({ id, name: t(name.key, name.english) })),
        ]}
        chosen={purpose?.id ?? anything}
        onChoose={choose('for')}
      />
    </div>
  )
}
