import { InvitedPeople } from '~/modules/brand/services/portals/InvitedPeople'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { AtPublishing } from './AtPublishing'
import { usePortalEditor } from './portalEditor'

/** Who may open the portal, and who was invited by a link of their own. */
export function PortalPeoplePanel() {
  const { t } = useTranslation('portals')
  const { id, content, change } = usePortalEditor()
  const { audience_mode } = useObservable(content)
  return (
    <div className="min-h-0 overflow-y-auto px-4 pb-6">
      <SegmentedRadioGroup
        label={t('portal.audience', 'Who sees it')}
        size="sm"
        options={[
          { value: 'public', label: t('people.everybody', 'Everybody') },
          { value: 'private', label: t('people.invitedOnly', 'Invited people') },
        ]}
        value={audience_mode === 'private' ? 'private' : 'public'}
        onChange={(next) =>
          change({ key: 'portals:steps.audience', english: 'Change audience' }, { audience_mode: next })
        }
      />
      <AtPublishing name="audience_mode" />
      <div className="mt-6">
        <InvitedPeople
          table="portal_invitations"
          portalId={id}
          help={t('portal.inviteHelp', 'Each gets a link of their own by email, and sees the part for members too')}
        />
      </div>
    </div>
  )
}
