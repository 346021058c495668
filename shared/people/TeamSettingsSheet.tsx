import { ArrowRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { Button } from '~/shared/ui/Button'
import { Sheet } from '~/shared/ui/Sheet'

type Props = { open: boolean; onOpenChange: (open: boolean) => void }

/** Says where the people of a workspace are managed, to somebody who misses one of them. */
export function TeamSettingsSheet({ open, onOpenChange }: Props) {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const close = () => onOpenChange(false)
  return (
    <Sheet title={t('i18n.teamSettings', 'Team Settings')} isOpen={open} onClose={close}>
      <div className="flex flex-col gap-4 p-4">
        <p className="text-sm text-muted-foreground">
          {t(
            'dam.teamSettingsPanel.description',
            'Manage members, groups, structure, custom roles, and role defaults from the workspace Team settings page.',
          )}
        </p>
        <Button
          variant="primary"
          trailingIcon={ArrowRight}
          onClick={() => {
            close()
            void navigate('/settings/team')
          }}
        >
          {t('settingsPage.team.openSettings', 'Open Team settings')}
        </Button>
      </div>
    </Sheet>
  )
}
