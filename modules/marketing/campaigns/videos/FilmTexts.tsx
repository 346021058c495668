/*
 * Lets the user replace the texts of a film for one set of videos. It loads the film, takes the
 * texts from its project data and shows a field for each, while the parent keeps the replacements
 * in an object keyed by text id.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Json } from '~/packages/db/database.types'
import { jsonText } from '~/packages/db/jsonObject'
import { TextField } from '~/shared/ui/TextField'
import { textsOfFilm } from './videos'
import { compositionQuery } from './videosData'

/**
 * The form shows at most this many texts; from a film with 12, the first 8 get a field.
 */
const most = 8

type Props = { filmId: string; value: Record<string, Json>; onChange: (texts: Record<string, Json>) => void }

/** The texts of the film, to be told differently in these videos. */
export function FilmTexts({ filmId, value, onChange }: Props) {
  const { t } = useTranslation('videoAds')
  const { data: [film] = [] } = useQuery(compositionQuery(filmId))
  // While the film loads there is no project data, so the fallback is undefined.
  const texts = textsOfFilm(film?.project_data ?? undefined).slice(0, most)
  // Without texts the whole fieldset is left out. A field shows the film's own text until its id
  // is in value; testing for the id rather than for content lets a text be emptied and stay empty.
  if (texts.length === 0) return null
  return (
    <fieldset className="grid gap-3 sm:col-span-2 sm:grid-cols-2">
      <legend className="mb-1 text-sm font-medium">{t('filmTexts', 'Texts in the video')}</legend>
      <p className="text-xs text-muted-foreground sm:col-span-2">
        {t('filmTextsHelp', 'Write {{token}} where each video names its keyword', { token: '{{keyword}}' })}
      </p>
      {texts.map(({ id, text }, index) => (
        <TextField
          key={id}
          hideLabel
          label={t('filmText', 'Text {{number}}', { number: index + 1 })}
          autoComplete="off"
          value={id in value ? jsonText(value[id]) : text}
          onChange={(next) => onChange({ ...value, [id]: next })}
        />
      ))}
    </fieldset>
  )
}
