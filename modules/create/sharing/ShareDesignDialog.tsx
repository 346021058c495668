import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ShareLinks } from '~/modules/create/sharing/dialog/ShareLinks'
import { useDesignCollaborators } from '~/modules/create/sharing/dialog/useDesignCollaborators'
import type { SharedDesignRecord } from '~/modules/create/sharing/dialog/useShareLinks'
import { ShareResponses } from '~/modules/create/sharing/responses/ShareResponses'
import type { ProjectKind } from '~/shared/editor/projects/projectKinds'
import { projectOffer } from '~/shared/editor/projects/projectOffer'
import { useQuery } from '@tanstack/react-query'
import { CopyLinkBar } from '~/modules/create/sharing/dialog/CopyLinkBar'
import { EmbedLink } from '~/modules/create/sharing/dialog/EmbedLink'
import { InviteRow } from '~/modules/create/sharing/dialog/InviteRow'
import { ShareTargetButtons } from '~/modules/create/sharing/dialog/ShareTargetButtons'
import { ProfileSwitch } from '~/modules/create/sharing/dialog/ProfileSwitch'
import { PublishSection } from '~/modules/create/sharing/dialog/PublishSection'
import { WhoOpens } from '~/modules/create/sharing/dialog/WhoOpens'
import { projectOwnerQuery } from '~/modules/create/services/projects/projectOwner'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import type { PermissionMap } from '~/shared/drawing/permissions/atomicPermission'
import { evaluateTemplateGate } from '~/shared/drawing/permissions/templateGate'
import { ShareDialog } from '~/shared/sharing/ShareDialog'

type Props = {
  design: SharedDesignRecord & { kind: ProjectKind; template_rules?: PermissionMap | null }
  onClose: () => void
}

/**
 * Shares a project with people. What the page for visitors can show is shared by links, too, with what visitors answered.
 * Load it when it is opened.
 */
export function ShareDesignDialog({ design, onClose }: Props) {
  const { t } = useTranslation('sharing')
  const posting = evaluateTemplateGate(design.template_rules ?? undefined, 'distribute')
  const offer = projectOffer(design.kind)
  const hasResponses = !!offer?.shown && (offer.hasResponses || typeof offer.shown !== 'function')
  const links = {
    value: 'links',
    label: t('links.title', 'Links'),
    content: (
      <div className="grid gap-6">
        <ShareLinks design={design} hasResponses={hasResponses} />
        {/* Until it is exported for them, they show no film. */}
        {design.kind === 'video' && <PublishSection design={design} />}
        <EmbedLink design={design} onLeave={onClose} />
      </div>
    ),
  }
  const { grants, busyId, giveAccess, updateCollaboratorRole, removeCollaborator } = useDesignCollaborators(design)
  const { data: [project] = [] } = useQuery(projectOwnerQuery(design.id))
  const userId = useUserId()
  const owner = useWorkspacePeople().find(({ id }) => id === project?.created_by)
  return (
    <ShareDialog
      owner={owner && { name: owner.name, avatarUrl: owner.url }}
      above={project && <WhoOpens id={design.id} project={project} owner={owner?.name} />}
      below={(open) => (
        <>
          <PublishSection design={design} />
          {offer?.shown && <CopyLinkBar design={design} onMore={() => open('links')} />}
          {offer?.shown && posting.gate && (
            <ShareTargetButtons design={design} needsApproval={posting.requiresApproval} />
          )}
          <InviteRow onGrant={giveAccess} />
          {project && project.created_by === userId && (
            <ProfileSwitch design={design} isShown={project.is_public === true} />
          )}
        </>
      )}
      title={t('share.title', 'Share “{{name}}”', { name: design.name })}
      onClose={onClose}
      roles={['viewer', 'editor']}
      grants={grants}
      busyId={busyId}
      onGrant={giveAccess}
      onChangeRole={updateCollaboratorRole}
      onRemove={removeCollaborator}
      words={{
        problems: {
          invalid: t('shareInviteForm.invalidEmail', 'Invalid email address'),
          listed: t('shareInviteForm.emailAlreadyAdded', 'Email already added'),
          'has access': t('shareInviteForm.alreadyCollaborator', 'This user is already a collaborator'),
        },
        groupDone: (group) => t('shareInviteForm.gaveGroupAccess', 'Gave "{{group}}" access', { group }),
        groupFailed: t('shareInviteForm.failedToAddGroup', 'Failed to give group access'),
      }}
      tabs={
        hasResponses
          ? [
              links,
              {
                value: 'responses',
                label: t('responses.title', 'Responses'),
                content: <ShareResponses design={design} />,
              },
            ]
          : offer?.shown
            ? [links]
            : []
      }
    />
  )
}
