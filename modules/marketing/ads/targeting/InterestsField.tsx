/*
 * Takes interests as tags and asks the network which of them it knows. The answer is read word by
 * word: an unknown word gets a notice under the input, with near names as buttons where the
 * network has some. The list itself belongs to the caller, so typing and picking a near name both
 * go out through `onChange`.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { TagInput } from '~/shared/ui/TagInput'
import { adPlatformNames } from '~/modules/marketing/ads/ads'
import { interestsQuery } from './targetingData'

type Props = {
  label?: string
  platform: AdPlatform
  /** The network's own id of an account that can be asked; without one nobody says which interests it knows. */
  account: string | undefined
  value: string[]
  /**
   * Gets the whole new list, not the difference. Picking `Running` for `runing` in ['runing',
   * 'Running'] gives ['Running'], as duplicates fall away.
   */
  onChange: (interests: string[]) => void
}

/** What people care about, in the words of a network, which names those that it does not know. */
export function InterestsField({ label, platform, account = '', value, onChange }: Props) {
  const { t } = useTranslation('ads')
  // The words are part of the query key, so each edit asks anew. The previous answer stays in
  // place until the next one arrives, which keeps the notices from vanishing in between.
  const { data = [] } = useQuery({
    ...interestsQuery(useWorkspaceId(), platform, account, value),
    enabled: account !== '' && value.length > 0,
    placeholderData: keepPreviousData,
  })
  // The answer may still be the one for the previous list, so words taken out since then are
  // dropped here.
  const unknown = data.filter(({ word, isKnown }) => !isKnown && value.includes(word))
  const network = adPlatformNames[platform]
  return (
    <div>
      <TagInput
        label={label ?? t('interests', 'Interests')}
        placeholder={t('anyInterests', 'Whatever they care about')}
        help={label ? undefined : t('interestsHelp', 'The ads reach people who care about one of them')}
        value={value}
        onChange={onChange}
      />
      {unknown.map(({ word, near }) => (
        <output key={word} className="mt-2 flex flex-wrap items-center gap-x-2 gap-y-1 text-xs text-amber-text">
          {near.length > 0
            ? t('interestMeans', '{{network}} has no “{{word}}”. Do you mean one of these?', { network, word })
            : t('interestUnknown', '{{network}} has no “{{word}}”. Choose another word', { network, word })}
          {near.map((name) => (
            <button
              key={name}
              type="button"
              className="touch-target relative rounded-sm border px-1.5 py-0.5 font-medium text-foreground hover:bg-hover"
              onClick={() => onChange([...new Set(value.map((one) => (one === word ? name : one)))])}
            >
              {name}
            </button>
          ))}
        </output>
      ))}
    </div>
  )
}
