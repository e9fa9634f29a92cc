import { createContext, use } from 'react'
import { useWindowDimensions } from 'react-native'
import { device } from '@/platform/device'

interface Size {
  width: number
  height: number
}

/** The size that a screen keeps while another one turns with the phone. */
export const KeptSizeContext = createContext<Size | null>(null)

/** The room that the app has now: tablets and browser windows change it while the app runs. */
export function useAppSize(): Size {
  const { width, height } = useWindowDimensions()
  return use(KeptSizeContext) ?? { width: Math.min(width, device.maxWidth), height }
}
