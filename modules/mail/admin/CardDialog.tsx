import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { getAppOrigin } from '~/packages/core/hosts/platformAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { PhoneField } from '~/shared/people/PhoneField'
import { storeCard } from '~/shared/people/storeCard'
import { useForm } from '~/shared/records/useForm'
import { CopyField } from '~/shared/sharing/CopyField'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { rowOfCard, slugOfCard, type StoredCard } from './cards'

type Props = {
  card?: StoredCard
  cards: StoredCard[]
  /** Goes over to the card that a colleague has already. */
  onOpen: (id: string) => void
  onClose: () => void
}

/** The card of a colleague. It is shown only while they work here. */
export function CardDialog({ card, cards, onOpen, onClose }: Props) {
  const { t } = useTranslation('mailAdmin')
  const { currentWorkspace } = useCurrentWorkspace()
  const { branding } = useWorkspaceBranding()
  const { members } = useWorkspaceMembers()
  const people = useWorkspacePeople()
  const queryClient = useQueryClient()
  const [id] = useState(() => card?.id ?? crypto.randomUUID())
  const [taken, setTaken] = useState<string>()
  const { values, change, field, check } = useForm(
    {
      userId: card?.user_id ?? null,
      name: card?.display_name ?? '',
      email: card?.email ?? '',
      phone: card?.phone ?? '',
      jobTitle: card?.job_title ?? '',
      company: card?.company ?? '',
      bio: card?.bio ?? '',
      primaryColor: card?.primary_color ?? '',
      secondaryColor: card?.secondary_color ?? '',
      slug: card?.slug ?? '',
      isPublished: card?.is_active ?? true,
    },
    (typed) => ({
      userId: !typed.userId && t('cards.nobody', 'Choose a colleague'),
      name: !typed.name.trim() && t('cards.nameless', 'Write the name'),
      slug:
        (!/^[a-z0-9-]+$/.test(slugOfCard(typed)) && t('cards.wrongAddress', 'Use a to z, digits and dashes')) ||
        (taken === slugOfCard(typed) && t('cards.taken', 'Another card has this address')),
    }),
  )
  const choose = (userId: string | null) => {
    const present = cards.find((one) => one.user_id === userId)
    if (present) {
      onOpen(present.id)
      return
    }
    const member = members.find(({ user_id }) => user_id === userId)
    change({
      userId,
      name: member?.display_name ?? '',
      email: member?.email ?? '',
      phone: member?.profile?.phone ?? '',
      jobTitle: member?.profile?.job_title ?? '',
    })
  }
  const save = useMutation({
    mutationFn: ({ workspaceId, userId }: { workspaceId: string; userId: string }) =>
      storeCard({
        id,
        workspace_id: workspaceId,
        user_id: userId,
        ...(!card && { avatar_url: people.find((one) => one.id === userId)?.url }),
        ...rowOfCard(values, currentWorkspace?.name ?? ''),
      }),
    meta: { failureTitle: t('cards.notSaved', 'The card could not be saved') },
    onSuccess: async (outcome) => {
      if (outcome === 'taken') {
        setTaken(slugOfCard(values))
        return
      }
      await queryClient.invalidateQueries({ queryKey: ['mail-admin', 'cards'] })
      await queryClient.invalidateQueries({ queryKey: ['digital-card'] })
      showToast({ title: card ? t('cards.updated', 'Card updated') : t('cards.created', 'Card created') })
      onClose()
    },
  })
  const submit = () => {
    if (!currentWorkspace || !check() || !values.userId) return
    save.mutate({ workspaceId: currentWorkspace.id, userId: values.userId })
  }
  return (
    <Dialog
      size="lg"
      title={card ? values.name || t('cards.title', 'Digital cards') : t('cards.new', 'New Card')}
      onClose={onClose}
      action={{
        label: card ? t('common:save', 'Save') : t('cards.create', 'Create card'),
        onClick: submit,
        loading: save.isPending,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        {!card && (
          <div className="sm:col-span-2">
            <PersonPicker
              {...field('userId')}
              label={t('cards.colleague', 'Colleague')}
              required
              people={people}
              onChange={choose}
            />
          </div>
        )}
        <TextField {...field('name')} label={t('members.name', 'Name')} required />
        <TextField {...field('jobTitle')} label={t('cards.job', 'Job title')} />
        <TextField {...field('email')} label={t('cards.email', 'Email')} type="email" />
        <PhoneField {...field('phone')} label={t('cards.phone', 'Phone')} />
        <TextField {...field('company')} label={t('cards.company', 'Company')} placeholder={currentWorkspace?.name} />
        <TextField
          {...field('slug')}
          label={t('cards.address', 'Address')}
          help={`/p/card/${slugOfCard(values) || '…'}`}
          autoCapitalize="none"
        />
        <div className="sm:col-span-2">
          <Textarea {...field('bio')} label={t('cards.bio', 'About them')} />
        </div>
        <ColorPicker
          label={t('cards.primary', 'Background')}
          value={values.primaryColor || branding.primary_color || '#0f172a'}
          onChange={(primaryColor) => change({ primaryColor })}
        />
        <ColorPicker
          label={t('cards.secondary', 'Button')}
          value={values.secondaryColor || branding.accent_color || branding.primary_color || '#2843dc'}
          onChange={(secondaryColor) => change({ secondaryColor })}
        />
        <div className="sm:col-span-2">
          <Switch
            {...field('isPublished')}
            label={t('cards.publish', 'Publish')}
            help={t('cards.publishHelp', 'Anyone with the link can see the card')}
          />
        </div>
        {card?.is_active && (
          <div className="sm:col-span-2">
            <CopyField label={t('cards.link', 'Link to the card')} value={`${getAppOrigin()}/p/card/${card.slug}`} />
          </div>
        )}
      </div>
    </Dialog>
  )
}
