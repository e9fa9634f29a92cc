/** What a camera can look for. */
export type CodeKind = 'qr' | 'ean13' | 'ean8' | 'upc_a' | 'upc_e'

export interface SeenCode {
  text: string
  /** As the device names it. */
  format: string
}

/** `ask` when the system can still be asked; `missing` when there is no camera at all. */
export type CameraPermission = 'granted' | 'ask' | 'refused' | 'missing'
