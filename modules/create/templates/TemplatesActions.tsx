import { FileText, LayoutList, ListTree, Plus } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useNavigate } from 'react-router'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useTemplateManagerRole } from './useTemplateManagerRole'

const NewTemplateDialog = nextPart(() =>
  import('~/modules/create/projects/new/NewTemplateDialog').then((file) => file.NewTemplateDialog),
)

type Props = {
  canMake: boolean
  /** Where the open place is kept in order. */
  managed: string
  /** Where the page itself is arranged, if it can be. */
  arranged?: string
  /** The collection in which a new template lands. */
  collection?: string
}

export function TemplatesActions({ canMake, managed, arranged, collection }: Props) {
  const { t } = useTranslation('templates')
  const navigate = useNavigate()
  const { isManager } = useTemplateManagerRole()
  const isWide = useMatchMedia('(min-width: 48rem)')
  const [isMaking, setMaking] = useState(false)
  const acts = [
    {
      isOffered: canMake,
      icon: FileText,
      label: t('forDocuments', 'Templates for documents'),
      onSelect: () => void navigate('/create/document-editor?templates=1'),
    },
    {
      isOffered: isManager && arranged !== undefined,
      icon: LayoutList,
      label: t('arrange', 'Arrange'),
      onSelect: () => void navigate(arranged ?? ''),
    },
    { isOffered: isManager, icon: ListTree, label: t('manage', 'Manage'), onSelect: () => void navigate(managed) },
    { isOffered: canMake, icon: Plus, label: t('new', 'New Template'), onSelect: () => setMaking(true) },
  ].filter(({ isOffered }) => isOffered)
  return (
    <>
      {isWide
        ? acts.map(({ icon, label, onSelect }) =>
            icon === FileText ? (
              <IconButton key={label} icon={icon} label={label} onClick={onSelect} />
            ) : (
              <Button key={label} icon={icon} variant={icon === LayoutList ? 'ghost' : 'secondary'} onClick={onSelect}>
                {label}
              </Button>
            ),
          )
        : acts.length > 0 && (
            <MoreMenu entries={acts.map(({ icon, label, onSelect }) => ({ icon, label, onSelect }))} />
          )}
      {isMaking && (
        <Suspense>
          <NewTemplateDialog collection={collection} onClose={() => setMaking(false)} />
        </Suspense>
      )}
    </>
  )
}
