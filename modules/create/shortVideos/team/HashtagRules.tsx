import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject } from '~/packages/db/jsonObject'
import { textsIn, type HashtagSet } from '~/modules/create/shortVideos/sharing/hashtags'
import { socialPlatforms } from '~/modules/create/shortVideos/sharing/shareService'
import { ErrorState } from '~/shared/ui/ErrorState'
import { FormSection } from '~/shared/ui/FormSection'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TagInput } from '~/shared/ui/TagInput'
import { useBrandHashtagSets } from './useBrandHashtagSets'

const everywhere = 'all'

/** "haldenceramics" and "# Halden Ceramics" as tags. */
const asTags = (typed: string[]) =>
  [...new Set(typed.map((tag) => tag.replace(/[^\p{L}\p{M}\p{N}_]/gu, '')).filter(Boolean))].map((tag) => `#${tag}`)

/** The rules of one network, or those for all. */
function rulesOf(set: HashtagSet, network: string) {
  if (network === everywhere) return { always: set.alwaysTags, banned: set.bannedTags }
  const own = jsonObject(set.platformRules[network])
  return { always: textsIn(own.always_tags), banned: textsIn(own.banned_tags) }
}

function withRules(set: HashtagSet, network: string, { always, banned }: ReturnType<typeof rulesOf>): HashtagSet {
  if (network === everywhere) return { ...set, alwaysTags: always, bannedTags: banned }
  const own = { always_tags: always, banned_tags: banned }
  return { ...set, platformRules: { ...set.platformRules, [network]: own } }
}

/** Which tags the posts of the workspace always carry, and which never: everywhere, or in one network. */
export function HashtagRules() {
  const { t } = useTranslation('glinto')
  const { config, isLoading, error, save, isSaving } = useBrandHashtagSets()
  const [changed, setChanged] = useState<HashtagSet>()
  const [network, setNetwork] = useState(everywhere)
  if (isLoading) return <Skeleton size="panel" />
  if (error) return <ErrorState size="panel" title={t('tagRules.notLoaded', 'The hashtag rules could not be loaded')} />
  const set = changed ?? config
  const rules = rulesOf(set, network)
  const change = (next: Partial<typeof rules>) => setChanged(withRules(set, network, { ...rules, ...next }))
  const inBoth = rules.always.filter((tag) => rules.banned.some((one) => one.toLowerCase() === tag.toLowerCase()))
  const keep = async () => {
    try {
      await save(set)
      setChanged(undefined)
    } catch {
      showToast({ kind: 'error', title: t('tagRules.notSaved', 'The hashtag rules could not be saved') })
    }
  }
  return (
    <FormSection
      columns={1}
      title={t('tagRules.title', 'Hashtag rules')}
      text={t('tagRules.text', 'Every new caption of the team follows them')}
    >
      <Select
        label={t('tagRules.network', 'Where')}
        options={[
          { value: everywhere, label: t('tagRules.all', 'All networks') },
          ...socialPlatforms.map(({ id, name }) => ({ value: id, label: name })),
        ]}
        value={network}
        onChange={setNetwork}
      />
      <TagInput
        label={t('tagRules.always', 'Always')}
        placeholder="#haldenceramics"
        value={rules.always}
        onChange={(tags) => change({ always: asTags(tags) })}
      />
      <TagInput
        label={t('tagRules.never', 'Never')}
        placeholder="#cheap"
        problem={
          inBoth.length > 0
            ? t('tagRules.inBoth', '{{tag}} is in both lists. It will be left out.', { tag: inBoth[0] })
            : undefined
        }
        value={rules.banned}
        onChange={(tags) => change({ banned: asTags(tags) })}
      />
      <SaveBar
        part="tab page"
        isChanged={changed !== undefined}
        loading={isSaving}
        onDiscard={() => setChanged(undefined)}
        onSave={() => void keep()}
      />
    </FormSection>
  )
}
