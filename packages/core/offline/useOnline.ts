import { useSyncExternalStore } from 'react'
import { onlineMonitor } from './onlineMonitor'

export const useOnline = (): boolean => useSyncExternalStore(onlineMonitor.subscribe, () => onlineMonitor.online)
