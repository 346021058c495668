import { comma } from '~/packages/core/languages/comma'
import { ArrowDown, ArrowUp, RotateCcw } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import type { ToolGroup } from './toolGroup'
import { orderedGroups, type useToolbarPrefs } from './toolbarPrefs'
import { ToolbarToggleButton } from './ToolbarToggleButton'

type Props = ReturnType<typeof useToolbarPrefs> & { groups: ToolGroup[] }

/** Which tools stand on the bar, and in which order. Their keys work all the same. */
export function ToolChoices({ groups, prefs, toggleTool, setGroupOrder, resetToDefault }: Props) {
  const { t } = useTranslation('editor')
  const ordered = orderedGroups(groups, prefs)
  const isUsual = prefs.hiddenTools.length === 0 && prefs.groupOrder.length === 0
  const move = (from: number, to: number) => {
    const ids = ordered.map(({ id }) => id)
    setGroupOrder(ids.toSpliced(from, 1).toSpliced(to, 0, ids[from] ?? ''))
  }
  return (
    <div className="grid gap-2">
      <ul className="grid gap-1.5">
        {ordered.map(({ id, label, tools }, place) => {
          const name = [label ?? []].flat().concat(label ? [] : tools.map((entry) => entry.label))
          const words = name.map(({ key, english }) => t(key, english)).join(comma())
          return (
            <li key={id} className="flex items-center gap-1">
              <span className="flex min-w-0 flex-1 flex-wrap gap-1">
                {tools.map(({ tool, icon, label: own }) => (
                  <ToolbarToggleButton
                    key={tool}
                    icon={icon}
                    label={t(own.key, own.english)}
                    active={!prefs.hiddenTools.includes(tool)}
                    disabled={tool === 'select'}
                    onClick={() => toggleTool(tool)}
                  />
                ))}
              </span>
              <IconButton
                icon={ArrowUp}
                size="sm"
                label={t('tools.earlier', 'Move “{{name}}” forward', { name: words })}
                disabled={place === 0}
                onClick={() => move(place, place - 1)}
              />
              <IconButton
                icon={ArrowDown}
                size="sm"
                label={t('tools.later', 'Move “{{name}}” back', { name: words })}
                disabled={place === ordered.length - 1}
                onClick={() => move(place, place + 1)}
              />
            </li>
          )
        })}
      </ul>
      <Button size="sm" variant="ghost" icon={RotateCcw} disabled={isUsual} onClick={resetToDefault}>
        {t('tools.reset', 'Back to default')}
      </Button>
    </div>
  )
}
