import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Popover } from '~/shared/ui/Popover'
import { stageColors } from './defaultStages'

type Props = { value: string; onChange: (color: string) => void }

export function StageColorPicker({ value, onChange }: Props) {
  const { t } = useTranslation('support')
  const label = t('pipelineDialog.pickColour', 'Pick color')
  return (
    <Popover
      label={label}
      trigger={
        <button
          type="button"
          aria-label={label}
          style={{ backgroundColor: value }}
          className="touch-target relative size-6 shrink-0 rounded-sm"
        />
      }
    >
      {(close) => (
        <div className="grid grid-cols-6 justify-items-center gap-y-3">
          {stageColors.map((color) => (
            <button
              key={color}
              type="button"
              aria-label={color}
              aria-pressed={color === value}
              style={{ backgroundColor: color }}
              onClick={() => {
                onChange(color)
                close()
              }}
              className={classes('size-7 rounded-sm', color === value && 'ring-2 ring-foreground ring-offset-2')}
            />
          ))}
        </div>
      )}
    </Popover>
  )
}
