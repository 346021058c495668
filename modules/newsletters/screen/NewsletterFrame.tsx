import { logFile } from '~/modules/create/services/logEditorAuditEvent'
import { ShareButton } from '~/modules/create/services/projects/ShareButton'
import { LayoutTemplate } from 'lucide-react'
import { type ReactNode, Suspense, useState } from 'react'
import { MailFindingsContext, useMailChecks } from '~/modules/newsletters/checks/useMailChecks'
import { keepMailPicture } from '~/modules/newsletters/content/keepMailPicture'
import { mailFile } from '~/modules/newsletters/content/mailFile'
import { newsletterPanels, urgentPanels } from '~/modules/newsletters/panels/newsletterPanels'
import { MailInspector } from '~/modules/newsletters/inspector/MailInspector'
import { useLeftOfAddress } from '~/shared/builder/goToLeft'
import { GlobalStylesPanel } from '~/shared/builder/inspector/GlobalStylesPanel'
import { usePageEditor, useSelectedPart } from '~/shared/builder/pageEditor'
import { usePartKeys } from '~/shared/builder/parts/usePartKeys'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { whileUnderWay } from '~/packages/core/boot/workUnderWay'
import { usePostalAddress } from '~/packages/core/marketing/usePostalAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Design } from '~/shared/drawing/stored/design'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import type { Saving } from '~/shared/editor/frame/SavedState'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { Button } from '~/shared/ui/Button'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MailDevices } from './MailDevices'
import { type MailView, NewsletterStage } from './NewsletterStage'
import { useNewsletter } from './newsletterEditor'
import { UseInCampaign } from './UseInCampaign'

const SaveMailTemplate = lazyPart(() =>
  import('~/modules/newsletters/templates/SaveMailTemplate').then((file) => file.SaveMailTemplate),
)

const help = { articles: () => import('~/modules/newsletters/helpArticles').then((file) => file.helpArticles) }

type Props = {
  project: Design
  name: string
  session: Saving
  isStored: boolean
  isGuest: boolean
  backHref: string | null
  nameEntries: MenuEntry[]
  banner: ReactNode
}

export function NewsletterFrame({ project, name, session, isStored, isGuest, nameEntries, ...frame }: Props) {
  const { t, i18n } = useTranslation('editor')
  const { pages, isReadOnly } = usePageEditor()
  const mail = useNewsletter()
  const { part } = useSelectedPart()
  const [panel, setPanel] = useState<string | undefined>(isReadOnly || innerWidth < 1024 ? undefined : 'add')
  const [shown, setShown] = useState<MailView>('build')
  const [isKeeping, setKeeping] = useState(false)
  const keys = usePartKeys()
  useLeftOfAddress()
  const found = useMailChecks()
  const postalAddress = usePostalAddress()
  const download = async () => {
    const keep = isReadOnly || isGuest ? undefined : keepMailPicture(project.workspace_id)
    const made = { name, language: i18n.language, postalAddress, keep }
    const { name: fileName, file } = await whileUnderWay(() => mailFile(mail.read(), made))
    await saveBlobToDevice(file, fileName)
    logFile('exported', { id: project.id, name, kind: 'newsletter' }, 'html')
  }
  return (
    <MailFindingsContext value={found}>
      <EditorFrame
        {...frame}
        nameEntries={[
          ...nameEntries,
          !isReadOnly &&
            !isGuest && {
              label: t('templates:saveAs', 'Save as template'),
              icon: LayoutTemplate,
              onSelect: () => setKeeping(true),
            },
        ]}
        name={name}
        saving={isReadOnly ? undefined : session}
        history={pages.history}
        panels={found?.isUrgent ? urgentPanels : newsletterPanels}
        panel={panel}
        onPanel={setPanel}
        keys={isReadOnly ? [] : keys}
        help={help}
        inspector={shown !== 'build' || isReadOnly ? undefined : part ? <MailInspector /> : <GlobalStylesPanel />}
        middle={<MailDevices shown={shown} onShow={setShown} />}
        actions={
          <>
            {project.can_export !== false && (
              <span className="max-md:hidden">
                <Button onClick={download}>{t('canvasStyleEditor.export', 'Export')}</Button>
              </span>
            )}
            {isStored && !isReadOnly && !isGuest && (
              <span className="contents max-md:hidden">
                <ShareButton isQuiet project={{ ...project, name, kind: 'newsletter' }} saving={session} />
              </span>
            )}
            {!isReadOnly && !isGuest && (
              <UseInCampaign designId={project.id} name={name} workspaceId={project.workspace_id} session={session} />
            )}
          </>
        }
      >
        <NewsletterStage shown={shown} />
      </EditorFrame>
      <Suspense>
        {isKeeping && (
          <SaveMailTemplate name={name} workspaceId={project.workspace_id} onClose={() => setKeeping(false)} />
        )}
      </Suspense>
    </MailFindingsContext>
  )
}
