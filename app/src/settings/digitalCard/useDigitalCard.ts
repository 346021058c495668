import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Profile } from '~/packages/core/people/profilesData'
import { useOmnarProfileUpdate } from '~/packages/core/people/useOmnarProfileUpdate'
import { companyDetailsOf } from '~/packages/core/workspace/companyDetails'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { storeCard } from '~/shared/people/storeCard'
import { showToast } from '~/shared/ui/showToast'
import { readTypedLink } from '~/packages/core/markup/typedLink'
import { cardLinks, cardWords, newDigitalCard, profileFromCard, type CardWord, type DigitalCard } from './digitalCard'
import { addressTakenQuery, digitalCardQuery } from './digitalCardData'

/** The card as it is typed, and how it is saved together with the profile. */
export function useDigitalCard(profile: Profile, stored: DigitalCard | null) {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { branding } = useWorkspaceBranding()
  const { website } = companyDetailsOf(useWorkspaceSettings().settings.company_details)
  const [first] = useState(() => newDigitalCard(profile, branding, website))
  const [typed, setTyped] = useState<Partial<DigitalCard>>({})
  const [isChecked, setChecked] = useState(false)
  /** Of the address that is proposed: others may have the same name. */
  const [number, setNumber] = useState(1)
  const saved = stored ?? { ...first, slug: number === 1 ? first.slug : `${first.slug}-${number}` }
  const card: DigitalCard = {
    ...saved,
    primary_color: saved.primary_color || first.primary_color,
    secondary_color: saved.secondary_color || first.secondary_color,
    ...typed,
    avatar_url: profile.avatar_url,
    logo_url: first.logo_url,
  }
  const updateProfile = useOmnarProfileUpdate({ isQuiet: true })

  /** Undefined while nobody knows. */
  const { data: isTaken } = useQuery(addressTakenQuery(card.slug, card.id))
  if (isTaken && !stored && typed.slug === undefined) setNumber(number + 1)
  const taken = t('digitalCard.toast.urlTaken', 'This profile URL is already taken')

  const isWrong = (name: CardWord) => {
    const text = card[name]?.trim()
    return Boolean(text && text !== saved[name] && !/^https?:/i.test(readTypedLink(text) ?? ''))
  }
  const wrong = cardLinks.filter(isWrong)
  const isUnnamed = !card.display_name?.trim()
  const needed = t('digitalCard.toast.nameUrlRequired', 'Name and profile URL are required')

  const saveDigitalCard = useMutation({
    mutationFn: async () => {
      const words = cardWords.map((name) => {
        const text = card[name]?.trim() || null
        return [name, (text && cardLinks.includes(name) && readTypedLink(text)) || text]
      })
      // What nobody chose is that of the company, also when it changes.
      const look = {
        primary_color: typed.primary_color ?? stored?.primary_color ?? null,
        secondary_color: typed.secondary_color ?? stored?.secondary_color ?? null,
        logo_url: null,
      }
      const whole: DigitalCard = { ...card, ...look, ...Object.fromEntries(words) }
      const isInStep = await updateProfile.mutateAsync(profileFromCard(whole)).then(
        () => true,
        (error: unknown) => {
          console.warn('[DigitalBusinessCard] profile sync failed (continuing with card save):', error)
          return false
        },
      )
      return { outcome: await storeCard({ ...whole, workspace_id: workspaceId, user_id: profile.user_id }), isInStep }
    },
    meta: { failureTitle: t('digitalCard.notSaved', 'Your card could not be saved') },
    onSuccess: async ({ outcome, isInStep }) => {
      if (outcome === 'taken') {
        showToast({ kind: 'error', title: taken })
        await queryClient.invalidateQueries({ queryKey: ['card-address'] })
        return
      }
      await queryClient.invalidateQueries({ queryKey: digitalCardQuery(workspaceId, profile.user_id).queryKey })
      setTyped({})
      setChecked(false)
      showToast({
        title: isInStep
          ? t('digitalCard.saved', 'Your card is saved, and your profile with it')
          : t('digitalCard.savedAlone', 'Your card is saved, but your profile could not be changed'),
      })
    },
  })

  return {
    card,
    isTaken,
    addressProblem: isTaken ? taken : isChecked && !card.slug ? needed : undefined,
    isChanged: Object.entries(typed).some(([name, value]) => value !== saved[name as keyof DigitalCard]),
    isSaving: saveDigitalCard.isPending,
    change: (part: Partial<DigitalCard>) => setTyped((now) => ({ ...now, ...part })),
    discard: () => setTyped({}),
    field: (name: CardWord) => ({
      value: card[name] ?? '',
      onChange: (value: string) => setTyped((now) => ({ ...now, [name]: value })),
      problem: !isChecked
        ? undefined
        : wrong.includes(name)
          ? t('profile.urlValidationError', 'Enter a web address, such as https://example.com')
          : name === 'display_name' && isUnnamed
            ? needed
            : undefined,
    }),
    save: () => {
      setChecked(true)
      if (!isUnnamed && card.slug && !isTaken && wrong.length === 0) saveDigitalCard.mutate()
    },
  }
}
