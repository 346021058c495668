import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { templateFacetsQuery } from '~/shared/drawing/templates/templateFacets'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TagInput } from '~/shared/ui/TagInput'
import type { Tagging } from './manageData'
import type { TemplateMoves } from './useTemplateMoves'

type Props = { ids: string[]; collectionId?: string; tag: TemplateMoves['tag']; onClose: () => void }

/** Tags several templates at once. The values of the open collection's filters are a click away. */
export function TagDialog({ ids, collectionId = '', tag, onClose }: Props) {
  const { t } = useTranslation('templates')
  const { data: facets = [] } = useQuery(templateFacetsQuery(collectionId))
  const [tags, setTags] = useState<string[]>([])
  const [mode, setMode] = useState<Tagging['mode']>('add')
  const has = (label: string) => tags.some((one) => one.toLowerCase() === label.toLowerCase())
  const toggle = (label: string) =>
    setTags(has(label) ? tags.filter((one) => one.toLowerCase() !== label.toLowerCase()) : [...tags, label])
  return (
    <Dialog
      size="sm"
      title={t('tagMany', {
        defaultValue_one: 'Tag {{count}} template',
        defaultValue_other: 'Tag {{count}} templates',
        count: ids.length,
      })}
      onClose={onClose}
      action={{
        label: mode === 'remove' ? t('removeTags', 'Remove tags') : t('setTags', 'Set tags'),
        disabled: tags.length === 0,
        loading: tag.isPending,
        onClick: () => tag.mutate({ ids, tags, mode, collectionId: collectionId || undefined }, { onSuccess: onClose }),
      }}
    >
      <div className="grid gap-4">
        <TagInput label={t('words.tags', 'Tags')} value={tags} onChange={setTags} />
        {facets
          .filter(({ values }) => values.length > 0)
          .map(({ id, name, values }) => (
            <fieldset key={id} className="flex flex-wrap items-center gap-1.5">
              <legend className="mb-1.5 text-xs text-muted-foreground">{name}</legend>
              {values.map((value) => (
                <button
                  key={value.id}
                  type="button"
                  aria-pressed={has(value.label)}
                  onClick={() => toggle(value.label)}
                  className="touch-target relative h-7 rounded-full bg-muted px-3 text-sm text-muted-foreground hover:text-foreground aria-pressed:bg-foreground aria-pressed:text-background"
                >
                  {value.label}
                </button>
              ))}
            </fieldset>
          ))}
        <SegmentedRadioGroup
          label={t('tagMode', 'Tags that they have')}
          value={mode}
          onChange={setMode}
          options={[
            { value: 'add', label: t('tagAdd', 'Keep') },
            { value: 'replace', label: t('tagReplace', 'Replace') },
            { value: 'remove', label: t('tagRemove', 'Remove these') },
          ]}
        />
      </div>
    </Dialog>
  )
}
