import { nativeModule } from './native-module'

export interface HuaweiAccount {
  unionId?: string
  idToken?: string
  displayName?: string
  email?: string
}

export interface HuaweiSignIn {
  /** 0: the device has Huawei's services. */
  isAvailable(): Promise<number>
  /** Asks the user in the system's own dialog; rejects when they cancel it. */
  signIn(): Promise<HuaweiAccount | null>
}

/** Huawei's account kit; null where the device has none. */
export const Huawei = nativeModule<HuaweiSignIn>('HuaweiAccount')
