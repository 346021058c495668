/*
 * Shows the state of a website and lets somebody publish it, choose its address or take it
 * offline. usePublishing brings the stored site and both mutations, and useAddress judges the
 * address as long as none is settled. Publishing passes two hurdles in order: the address must
 * still be obtainable, then the design gate must let the action through. Apart from the typed
 * address and the wish to move, what is drawn derives from the queries and props.
 */
import { useQuery } from '@tanstack/react-query'
import { ExternalLink } from 'lucide-react'
import { useState, type ComponentProps } from 'react'
import { useDesignGate } from '~/modules/create/services/projects/useDesignGate'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { evaluateTemplateGate } from '~/shared/drawing/permissions/templateGate'
import { CopyField } from '~/shared/sharing/CopyField'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { AddressField } from './AddressField'
import { SiteFindings } from './SiteFindings'
import { SiteBadge } from './SiteBadge'
import { stateOf, templateRulesQuery } from './sitesData'
import { addressFrom, useAddress } from './useAddress'
import { type PublishedProject, usePublishing } from './usePublishing'

type Props = {
  project: PublishedProject
  /** Before it is published, where an editor holds open work; answers false where that could not be saved. */
  save?: () => Promise<unknown>
  /** There is work that was not saved yet. */
  isChanged?: boolean
  /** The site as it is open in an editor, and the way to its places. */
  open?: Pick<ComponentProps<typeof SiteFindings>, 'site' | 'onGo'>
}

/** Where a website stands, and whether visitors see its last changes. */
export function PublishPanel({ project, save, isChanged = false, open: opened }: Props) {
  const { t } = useTranslation('sites')
  const { canAccess } = useModuleAccess()
  const { query, site, workspaceId, link, plainLink, publishDesignLink, unpublishDesignLink } = usePublishing(
    project,
    save,
  )
  // Undefined means that nobody has typed yet, which differs from a field that was emptied.
  const [typed, setTyped] = useState<string>()
  const [isMoving, setMoving] = useState(false)
  // Decides between the badge and the address field. "Change address" sets isMoving, and only a
  // successful publish resets it, so after a failure the field stays open with what was typed.
  const hasAddress = Boolean(site?.subdomain) && !isMoving
  // What was typed wins, then the stored subdomain, then a suggestion from the name: "Halden
  // Tableware" gives "halden-tableware". Since ?? lets an empty string through, emptying the field
  // doesn't bring the suggestion back; the publish button is disabled instead.
  const address = typed ?? site?.subdomain ?? addressFrom(project.name)
  // With a settled address an empty string is passed, so the address in use isn't put to the
  // question again.
  const answer = useAddress(hasAddress ? '' : address, workspaceId, site?.id)
  const isBusy = publishDesignLink.isPending
  const gate = useDesignGate()
  const { data: rules } = useQuery(templateRulesQuery(project.id))
  const sharing = evaluateTemplateGate(rules ?? undefined, 'share')
  // Both the first publication and later changes come through here. The mutation is handed to the
  // gate as a callback, so nothing is sent unless the gate runs it.
  const publish = async () => {
    // The address is asked about once more at the click, as the answer on screen may be older than
    // that. A settled address skips this.
    if (!hasAddress && !(await answer.isToBeHad())) return
    gate.attempt('share', project, sharing, () =>
      publishDesignLink.mutate(address, { onSuccess: () => setMoving(false) }),
    )
  }
  // Nothing is sent unless the question was answered with yes.
  const takeDown = async () => {
    const isSure = await askToConfirm({
      title: t('publish.downTitle', 'Take the website offline?'),
      text: t('publish.downText', 'Visitors then read that it is offline. You can publish it again at any time.'),
      action: t('publish.down', 'Take offline'),
      danger: true,
    })
    if (isSure) unpublishDesignLink.mutate()
  }
  // Stands below the hooks because React needs the same hooks in the same order at every render;
  // returning earlier would break that as soon as the right changes.
  if (!canAccess('website', 'contribute'))
    return (
      <p className="text-sm text-muted-foreground">
        {t('publish.noRight', 'You do not have permission to publish websites here')}
      </p>
    )
  return (
    <QueryView
      query={query}
      size="panel"
      errorTitle={t('publish.notRead', 'The address could not be loaded')}
      empty={false}
    >
      {() => {
        // Without a stored site the state is a draft, so a project that was never published can
        // still be drawn.
        const state = site ? stateOf(site) : 'draft'
        // A published site without open changes is the one case with nothing to publish, and the
        // button is then disabled. Unsaved work counts as news even where the stored state says
        // published, and the badge turns to "changed" for the same reason.
        const hasNews = isChanged || state !== 'published'
        return (
          <div className="grid gap-4">
            {hasAddress ? (
              <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-sm text-muted-foreground">
                <SiteBadge state={isChanged && state === 'published' ? 'changed' : state} />
                {state === 'offline' && t('publish.offline', 'Visitors read that the website is offline.')}
                {state === 'draft' && t('publish.draft', 'Nobody outside can see it yet.')}
                {!link && (
                  <span className="flex w-full flex-wrap items-center gap-x-2">
                    <bdi className="min-w-0 truncate">{plainLink(site?.subdomain ?? '')}</bdi>
                    <Button size="sm" variant="link" onClick={() => setMoving(true)}>
                      {t('publish.move', 'Change address')}
                    </Button>
                  </span>
                )}
              </div>
            ) : (
              <AddressField value={address} onChange={setTyped} answer={answer} />
            )}
            {link && (
              <div className="flex items-start gap-1">
                <div className="min-w-0 flex-1">
                  <CopyField label={t('publish.link', 'Link to the website')} value={link} />
                </div>
                <IconButton
                  icon={ExternalLink}
                  label={t('publish.open', 'Open the website')}
                  onClick={() => void open(link, '_blank', 'noopener')}
                />
              </div>
            )}
            <SiteFindings projectId={project.id} {...opened} />
            {gate.dialog}
            {!sharing.gate && (
              <p className="text-sm text-muted-foreground">
                {t('publish.notAllowed', 'The template of this website does not allow it to be published.')}
              </p>
            )}
            <div className="flex flex-wrap items-center gap-2">
              <Button
                variant="primary"
                loading={isBusy}
                disabled={!sharing.gate || !hasNews || (!hasAddress && (!address || Boolean(answer.problem)))}
                onClick={() => publish()}
              >
                {link ? t('publish.changes', 'Publish changes') : t('publish.now', 'Publish')}
              </Button>
              {link && (
                <Button variant="ghost" loading={unpublishDesignLink.isPending} onClick={() => takeDown()}>
                  {t('publish.down', 'Take offline')}
                </Button>
              )}
            </div>
          </div>
        )
      }}
    </QueryView>
  )
}
