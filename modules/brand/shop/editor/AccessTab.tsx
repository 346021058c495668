import { useState } from 'react'
import { InvitedPeople } from '~/modules/brand/services/portals/InvitedPeople'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import { salesPortalFormDefaults, type AccessType } from '~/modules/brand/shop/shop'
import { useShopChange, useShopRights } from '~/modules/brand/shop/shopData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow } from '~/shared/records/changeRow'
import { setLinkPassword } from '~/shared/sharing/linkSecret'
import { FormSection } from '~/shared/ui/FormSection'
import { PasswordField } from '~/shared/ui/PasswordField'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { SaveBar } from '~/shared/ui/SaveBar'
import { showToast } from '~/shared/ui/showToast'

const shortest = 4

/** Who may open the shop. A stored password never comes back here. */
export function AccessTab({ shop }: { shop: SalesPortal }) {
  const { t } = useTranslation('salesPortal')
  const { canEdit } = useShopRights()
  const stored = salesPortalFormDefaults(shop).access_type
  const [chosen, setChosen] = useState<AccessType>()
  const [password, setPassword] = useState('')
  const [isTried, setTried] = useState(false)
  const access = chosen ?? stored
  const needsPassword = access === 'password' && !(stored === 'password' && shop.has_password)
  const problem =
    password && password.length < shortest
      ? t('access.short', 'Use at least {{count}} characters', { count: shortest })
      : needsPassword && !password && isTried
        ? t('access.none', 'Enter a password')
        : undefined
  const discard = () => {
    setChosen(undefined)
    setPassword('')
    setTried(false)
  }
  const save = useShopChange(
    async () => {
      // Shut first: until it has its password nobody comes in.
      if (access !== stored) await changeRow('sales_portals', shop.id, { access_type: access })
      if (access === 'password' && password) await setLinkPassword('shop', shop.id, password)
    },
    t('notSaved', 'The changes could not be saved'),
  )
  const submit = () => {
    setTried(true)
    if ((needsPassword && !password) || (password && password.length < shortest)) return
    save.mutate(undefined, {
      onSuccess: () => {
        if (password) showToast({ title: t('access.set', 'The new password is set') })
        discard()
      },
    })
  }
  return (
    <fieldset disabled={!canEdit} className="max-w-form">
      <FormSection title={t('access.title', 'Who may open the shop')} columns={1}>
        <RadioGroup
          label={t('access.who', 'Open to')}
          options={[
            { value: 'public', label: t('access.public', 'Everybody with the address') },
            { value: 'password', label: t('access.password', 'Everybody who knows a password') },
            {
              value: 'invitation',
              label: t('access.invitation', 'Invited customers'),
              note: t('access.invitationText', 'Each gets a link of their own by email'),
            },
          ]}
          value={access}
          onChange={setChosen}
        />
        {access === 'password' && (
          <PasswordField
            label={needsPassword ? t('access.new', 'Password') : t('access.other', 'New password')}
            help={needsPassword ? undefined : t('access.kept', 'Leave it empty to keep the current one')}
            autoComplete="new-password"
            problem={problem}
            value={password}
            onChange={setPassword}
          />
        )}
      </FormSection>
      {access === 'invitation' && (
        <FormSection title={t('access.customers', 'Invited customers')} columns={1}>
          <InvitedPeople
            table="sales_portal_invitations"
            portalId={shop.id}
            help={t('access.help', 'Each gets a link of their own by email, which opens only this shop')}
          />
        </FormSection>
      )}
      <SaveBar
        isChanged={access !== stored || password !== ''}
        loading={save.isPending}
        onDiscard={discard}
        onSave={submit}
      />
    </fieldset>
  )
}
