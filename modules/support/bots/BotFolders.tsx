import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { botFoldersQuery } from './botsData'

type Props = { value: string[]; onChange: (folders: string[]) => void; disabled?: boolean }

/** From where a bot answers. It tells customers only what is meant for everybody. */
export function BotFolders({ value, onChange, disabled }: Props) {
  const { t } = useTranslation('bots')
  const { data: folders = [] } = useQuery(botFoldersQuery(useWorkspaceId()))
  return (
    <MultiSelect
      label={t('folders', 'Answers from these folders')}
      help={t('foldersHelp', 'Customers only get answers from what is open to everybody')}
      placeholder={t('chooseFolders', 'Choose folders')}
      disabled={disabled}
      options={folders.map(({ id, name, kind }) => ({
        value: id,
        label: name,
        group: kind === 'wiki' ? t('wikiPages', 'Wiki') : t('documents', 'Documents'),
      }))}
      value={value}
      onChange={onChange}
    />
  )
}
