import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { canBlur } from '~/modules/meetings/services/media/captureDevices'
import {
  changeMediaDevicePreferences,
  type MediaDevicePreferences,
  readMediaDevicePreferences,
} from '~/modules/meetings/services/media/mediaDevicePreferences'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { useMediaDevices } from './useMediaDevices'

type Props = {
  onClose: () => void
  /** Takes effect at once, before joining and in the call. */
  onChange: (changes: Partial<MediaDevicePreferences>) => void
  camera: MediaStreamTrack | undefined
  /** Huddles are for colleagues. */
  isGuest: boolean
}

/** Camera, microphone and speaker, and one's habits in meetings. Kept in this browser. */
export function DevicesDialog({ onClose, onChange, camera, isGuest }: Props) {
  const { t } = useTranslation('meeting')
  const [preferences, setPreferences] = useState(readMediaDevicePreferences)
  const { cameras, microphones, speakers, speakerSelectionSupported } = useMediaDevices()
  const change = (changes: Partial<MediaDevicePreferences>) => {
    setPreferences(changeMediaDevicePreferences(changes))
    onChange(changes)
  }
  const optionsOf = (devices: typeof cameras) => [
    { value: 'default', label: t('systemDevice', 'System default') },
    ...devices.map(({ deviceId, label }) => ({ value: deviceId, label })),
  ]
  // A device that is unplugged now stays chosen for the day it is back.
  const shown = (id: string, devices: typeof cameras) =>
    devices.some(({ deviceId }) => deviceId === id) ? id : 'default'
  const lists = [
    { field: 'selectedCameraId', label: t('camera', 'Camera'), devices: cameras },
    { field: 'selectedMicrophoneId', label: t('microphone', 'Microphone'), devices: microphones },
    { field: 'selectedSpeakerId', label: t('speaker', 'Speaker'), devices: speakerSelectionSupported ? speakers : [] },
  ] as const
  return (
    <Dialog title={t('devices', 'Camera, microphone and speaker')} size="sm" onClose={onClose}>
      <div className="grid gap-4">
        {lists.map(
          ({ field, label, devices }) =>
            (devices.length > 0 || field !== 'selectedSpeakerId') && (
              <Select
                key={field}
                label={label}
                options={optionsOf(devices)}
                value={shown(preferences[field], devices)}
                onChange={(id) => change({ [field]: id })}
              />
            ),
        )}
        <div className="grid gap-3 border-t pt-4">
          <Switch
            label={t('muteMicOnJoin', 'Join with the microphone off')}
            value={preferences.muteMicOnJoin}
            onChange={(muteMicOnJoin) => change({ muteMicOnJoin })}
          />
          <Switch
            label={t('allowShortcutMute', 'Mute with the M key')}
            value={preferences.allowShortcutMute}
            onChange={(allowShortcutMute) => change({ allowShortcutMute })}
          />
          {canBlur(camera) && (
            <Switch
              label={t('blurBackground', 'Blur what is behind me')}
              value={preferences.blurBackground}
              onChange={(blurBackground) => change({ blurBackground })}
            />
          )}
          <Switch
            label={t('playMusicWhenAlone', 'Quiet music while I wait alone')}
            value={preferences.playMusicWhenAlone}
            onChange={(playMusicWhenAlone) => change({ playMusicWhenAlone })}
          />
          <Switch
            label={t('autoCaptions', 'Open captions by themselves')}
            value={preferences.autoCaptions}
            onChange={(autoCaptions) => change({ autoCaptions })}
          />
        </div>
        {!isGuest && (
          <fieldset className="grid gap-3 border-t pt-4">
            <legend className="float-start mb-3 w-full text-sm font-semibold">
              {t('huddle.habits', 'In huddles')}
            </legend>
            <Switch
              label={t('setStatusInHuddle', 'Show in my status that I am in one')}
              value={preferences.setStatusInHuddle}
              onChange={(setStatusInHuddle) => change({ setStatusInHuddle })}
            />
            <Switch
              label={t('warnLargeChannel', 'Ask before I start one in a large channel')}
              value={preferences.warnLargeChannel}
              onChange={(warnLargeChannel) => change({ warnLargeChannel })}
            />
            <Switch
              label={t('autoLeaveHuddle', 'Leave when everybody else has left')}
              value={preferences.autoLeaveHuddle}
              onChange={(autoLeaveHuddle) => change({ autoLeaveHuddle })}
            />
          </fieldset>
        )}
      </div>
    </Dialog>
  )
}
