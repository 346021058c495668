import { useMutation } from '@tanstack/react-query'
import { logFile } from '~/modules/create/services/logEditorAuditEvent'
import { type Gate, useDesignGate } from '~/modules/create/services/projects/useDesignGate'
import { siteFiles } from '~/modules/websites/content/siteFiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveFiles } from '~/shared/files/saveFiles'
import { workspaceFonts } from '~/shared/fonts/workspaceFonts'
import { Button } from '~/shared/ui/Button'
import { useWebsite } from './websiteEditor'

/** The pages as they are now, as HTML that any browser opens. */
export function ExportSite({ id, name, rule }: { id: string; name: string; rule: Gate }) {
  const { t } = useTranslation('editor')
  const website = useWebsite()
  const save = useMutation({
    mutationFn: async () => saveFiles(siteFiles(website.read(), name, await workspaceFonts())),
    onSuccess: () => logFile('exported', { id, name, kind: 'website' }, 'html'),
    meta: { failureTitle: t('website:notExported', 'The website could not be saved as a file') },
  })
  const gate = useDesignGate()
  return (
    <>
      <Button loading={save.isPending} onClick={() => gate.attempt('download', { id, name }, rule, save.mutate)}>
        {t('canvasStyleEditor.export', 'Export')}
      </Button>
      {gate.dialog}
    </>
  )
}
