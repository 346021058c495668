import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { printProviders } from '~/packages/core/storefront/printProviders'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { brandKitsQuery } from '~/shared/brand/brandKitsData'
import { Dialog } from '~/shared/ui/Dialog'
import { ErrorState } from '~/shared/ui/ErrorState'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { useForm } from '~/shared/records/useForm'
import { firstZones } from './newSections'
import { invitePeople, tellNotInvited } from '~/modules/brand/services/portals/invitations'
import { shopPath, slugOfName } from '~/modules/brand/services/portals/portalAddresses'
import { SlugField } from '~/modules/brand/services/portals/SlugField'
import { usePortalSlugAvailability } from '~/modules/brand/services/portals/useSlugAvailability'
import { portalTypeLabel, usePortalRoutes, type ListedType } from './portals'
import { usePortalChanges } from './portalsData'
import { useNewShop } from './useNewShop'

type Props = { type?: ListedType; types: readonly ListedType[]; onClose: () => void }

/** Begins a portal or a shop, invites people to a portal, and opens it. */
export function NewPortalDialog({ type, types, onClose }: Props) {
  const { t } = useTranslation('portals')
  const navigate = useNavigate()
  const { portalEditorPath } = usePortalRoutes()
  const workspaceId = useWorkspaceId()
  const shop = useNewShop()
  const { createPortal } = usePortalChanges()
  const { data: kits = [] } = useQuery(brandKitsQuery(workspaceId))
  const [id] = useState(() => crypto.randomUUID())
  const [isBusy, setBusy] = useState(false)
  const form = useForm(
    {
      name: '',
      /** Follows the name until somebody writes another one. */
      slug: undefined as string | undefined,
      portal_type: type ?? ('brand' as ListedType),
      providers: [] as string[],
      audience_mode: 'public' as 'public' | 'private',
      brand_kit_id: undefined as string | undefined,
      emails: [] as string[],
    },
    ({ name }) => ({ name: !name.trim() && t('portal.nameless', 'Enter a name') }),
  )
  const { name, portal_type, audience_mode, emails, providers } = form.values
  const slug = form.values.slug ?? slugOfName(name)
  const { isAvailable } = usePortalSlugAvailability(slug)
  const kitId = form.values.brand_kit_id ?? (kits.find(({ is_default }) => is_default) ?? kits[0])?.id ?? 'none'

  async function createShop() {
    const access_type = audience_mode === 'private' ? 'invitation' : 'public'
    const address = await shop.create({ id, name: name.trim(), slug: slugOfName(slug), access_type, providers })
    setBusy(false)
    if (!address) return
    onClose()
    await navigate(address)
  }

  async function createPortalFromDialog() {
    if (!form.check() || !slugOfName(slug) || isAvailable === false) return
    setBusy(true)
    if (portal_type === 'sales') return createShop()
    const values = {
      name: name.trim(),
      slug: slugOfName(slug),
      portal_type,
      audience_mode,
      brand_kit_id: kitId === 'none' ? null : kitId,
    }
    try {
      await createPortal.mutateAsync({ id, ...values, zones: firstZones(portal_type, values.name, t) })
    } catch {
      return setBusy(false)
    }
    const refused = await invitePeople(id, emails)
    onClose()
    await navigate(`${portalEditorPath(id)}?new=1`)
    // Said there, where people can be invited again.
    if (refused.length > 0) tellNotInvited(refused)
  }

  return (
    <Dialog
      title={t('portal.new', 'New Portal')}
      onClose={onClose}
      action={{
        label: t('portal.create', 'Create portal'),
        // Its currency may still be on its way.
        loading: isBusy || (portal_type === 'sales' && !shop.isReady),
        onClick: () => void createPortalFromDialog(),
      }}
    >
      <div className="grid gap-4">
        {createPortal.isError && (
          <ErrorState
            title={t('portal.notCreated', 'The portal could not be created')}
            text={reasonOf(createPortal.error)}
          />
        )}
        {shop.problem && (
          <ErrorState title={t('portal.shopNotCreated', 'The shop could not be created')} text={shop.problem} />
        )}
        <TextField
          {...form.field('name')}
          required
          maxLength={120}
          label={t('portal.name', 'Name')}
          placeholder={t('portal.nameExample', 'Press kit')}
        />
        <SlugField
          value={slug}
          pathOf={portal_type === 'sales' ? shopPath : undefined}
          onChange={(next) => form.change({ slug: next })}
          problem={form.isTried && !slugOfName(slug) ? t('portal.noSlug', 'Enter an address') : undefined}
        />
        <div className="grid gap-4 sm:grid-cols-2">
          <Select
            label={t('portal.type', 'Kind')}
            options={types.map((value) => ({ value, ...portalTypeLabel(value, t) }))}
            value={portal_type}
            onChange={(next) => form.change({ portal_type: next })}
          />
          {portal_type !== 'sales' && (
            <Select
              label={t('portal.kit', 'Brand kit')}
              options={[
                ...kits.map((kit) => ({ value: kit.id, label: kit.name })),
                { value: 'none', label: t('portal.noKit', 'None') },
              ]}
              value={kitId}
              onChange={(next) => form.change({ brand_kit_id: next })}
            />
          )}
        </div>
        <SegmentedRadioGroup
          label={t('portal.audience', 'Who sees it')}
          options={[
            { value: 'public', label: t('portal.public', 'Everybody with the link') },
            { value: 'private', label: t('portal.private', 'Only invited people') },
          ]}
          value={audience_mode}
          onChange={(next) => form.change({ audience_mode: next })}
        />
        {portal_type === 'sales' ? (
          <MultiSelect
            label={t('portal.printers', 'Who prints for it')}
            options={printProviders.map((one) => ({ value: one.id, label: one.name }))}
            value={providers}
            onChange={(next) => form.change({ providers: next })}
          />
        ) : (
          <TagInput
            label={t('portal.invite', 'Invite people')}
            help={t('portal.inviteHelp', 'Each gets a link of their own by email, and sees the part for members too')}
            placeholder={t('portal.emails', 'Email addresses')}
            value={emails}
            onChange={(next) => form.change({ emails: next })}
          />
        )}
      </div>
    </Dialog>
  )
}
