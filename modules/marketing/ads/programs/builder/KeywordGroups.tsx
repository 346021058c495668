/*
 * Edits the keyword groups in the draft's targeting: one can add, rename, fill and remove them.
 * Nothing is held in local state. The groups are read from the spec on each render, an edit builds
 * a new array, and set hands that to the draft's change. Adding ends at mostGroups, which comes
 * from the Google compiler.
 */
import { Plus, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { KeywordGroup } from '~/packages/core/marketing/programs/adProgramSpec'
import { mostGroups } from '~/packages/core/marketing/programs/googleAdsCompiler'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { FieldPlace } from './FieldPlace'
import type { StepProps } from './stepProps'

/** What people search for when they see the ads. */
export function KeywordGroups({ draft }: StepProps) {
  const { t } = useTranslation('adPrograms')
  const { spec, change } = draft
  // A spec without groups counts as an empty list, so the add button works on it too.
  const groups = spec.targeting.keywordGroups ?? []
  // The other targeting fields are copied along, since change is given a whole targeting object
  // and not the groups alone.
  const set = (keywordGroups: KeywordGroup[]) => change({ targeting: { ...spec.targeting, keywordGroups } })
  // A group is found by its place, because names may be empty or equal. With three groups,
  // changeOne(1, { name: 'shoes' }) gives a new array where the second is a copy with the new name
  // and the other two are the same objects as before.
  const changeOne = (at: number, changes: Partial<KeywordGroup>) =>
    set(groups.map((one, place) => (place === at ? { ...one, ...changes } : one)))
  return (
    <FieldPlace name="targeting.keywordGroups">
      <h3 className="heading text-lg">{t('keywords.title', 'Keywords')}</h3>
      <p className="mt-1 text-sm text-muted-foreground">
        {t('keywords.text', 'For search campaigns at Google. Each group has words that belong together.')}
      </p>
      <ul className="mt-3 grid gap-3">
        {groups.map((group, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- two may have the same name while they are typed
          <li key={at} className="grid items-start gap-3 rounded-lg border p-4 sm:grid-cols-[12rem_1fr_2rem]">
            <TextField
              label={t('keywords.group', 'Group')}
              maxLength={100}
              value={group.name ?? ''}
              onChange={(name) => changeOne(at, { name })}
            />
            <TagInput
              label={t('keywords.words', 'What people search for')}
              value={group.keywords}
              onChange={(keywords) => changeOne(at, { keywords })}
            />
            <div className="sm:pt-6">
              <IconButton
                icon={Trash2}
                label={t('keywords.remove', 'Remove group {{number}}', { number: at + 1 })}
                onClick={() => set(groups.filter((_, place) => place !== at))}
              />
            </div>
          </li>
        ))}
      </ul>
      <div className="mt-3">
        <Button
          icon={Plus}
          disabled={groups.length >= mostGroups}
          onClick={() => set([...groups, { name: '', keywords: [] }])}
        >
          {t('keywords.add', 'Add keywords')}
        </Button>
      </div>
    </FieldPlace>
  )
}
