/*
 * Lays out an import page from parts that the caller supplies: the hero and the account field
 * share one padded head, the rows follow in the same group, and the progress stands below it. It
 * keeps no state of its own. The page title is translated here, while the keys for name and
 * description go on to `PlatformHero` as they are.
 */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import type { Service } from '@/importers/due'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { createStyles } from '@/theme/styles'
import { PlatformHero } from './PlatformHero'

interface Props {
  service: Service
  title: TextKey
  name: TextKey
  description: TextKey
  /** Under the description: where the account is entered. */
  account: ReactNode
  /** After the choices: how it goes. */
  progress: ReactNode
  /** Rows. */
  children: ReactNode
}

/** The page of one service. */
export function ImportPage({
  service,
  title,
  name,
  description,
  account,
  progress,
  children,
}: Props) {
  const styles = useStyles()
  const t = useText()
  return (
    <SettingPage title={t(title)} testID={`import-${service}`}>
      <SettingGroup>
        <View style={styles.head}>
          <PlatformHero service={service} title={name} description={description} />
          {account}
        </View>
        {children}
      </SettingGroup>
      {progress}
    </SettingPage>
  )
}

const useStyles = createStyles(() => ({
  head: { gap: 16, padding: 16 },
}))
