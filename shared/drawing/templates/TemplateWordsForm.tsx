import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useForm } from '~/shared/records/useForm'
import { Switch } from '~/shared/ui/Switch'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

/** What is said of a template, and whether others have it. */
export type TemplateWords = {
  name: string
  description: string
  category: string
  tags: string[]
  publish: boolean
}

type Props<Words extends TemplateWords> = {
  form: ReturnType<typeof useForm<Words>>
  /** What else this kind of template says, before it is published. */
  children?: ReactNode
  /** Every workspace gets it, not only this one. */
  isForAll?: boolean
}

/** What can be said of a template. */
export function TemplateWordsForm<Words extends TemplateWords>({ form, children, isForAll }: Props<Words>) {
  const { t } = useTranslation('templates')
  const words: TemplateWords = form.values
  const problem = form.field('name').problem
  const change = (next: Partial<TemplateWords>) => form.change(() => next as Partial<Words>)
  return (
    <div className="grid gap-4">
      <TextField
        label={t('name', 'Name')}
        required
        maxLength={200}
        autoComplete="off"
        value={words.name}
        problem={problem}
        onChange={(name) => change({ name })}
      />
      <Textarea
        label={t('words.description', 'Description')}
        rows={2}
        value={words.description}
        onChange={(description) => change({ description })}
      />
      <TextField
        label={t('category', 'Category')}
        maxLength={200}
        autoComplete="off"
        value={words.category}
        onChange={(category) => change({ category })}
      />
      <TagInput label={t('words.tags', 'Tags')} value={words.tags} onChange={(tags) => change({ tags })} />
      {children}
      <Switch
        label={isForAll ? t('words.publishForAll', 'Ready to be used') : t('words.publish', 'Colleagues can use it')}
        help={
          isForAll
            ? t('words.publishForAllHelp', 'Until then it is a draft for those who run the catalog')
            : t('words.publishHelp', 'Until then it is a draft that only you see')
        }
        value={words.publish}
        onChange={(publish) => change({ publish })}
      />
    </div>
  )
}

/** The same as the backend keeps it. */
export const writtenWords = ({ name, description, category, tags }: TemplateWords) => ({
  name: name.trim(),
  description: description.trim() || null,
  category: category.trim() || null,
  tags,
})
