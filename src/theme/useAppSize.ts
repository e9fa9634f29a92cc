import { useWindowDimensions } from 'react-native'
import { device } from '@/platform/device'

/** The room that the app has now: tablets and browser windows change it while the app runs. */
export function useAppSize(): { width: number; height: number } {
  const { width, height } = useWindowDimensions()
  return { width: Math.min(width, device.maxWidth), height }
}
