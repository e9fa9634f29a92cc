import { useAtom } from 'jotai'
import { type ComponentType, lazy, Suspense, useEffect, useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Button } from '@/components/Button'
import { Loading } from '@/components/Loading'
import { OverlayHost } from '@/components/overlays/OverlayHost'
import { Text } from '@/components/Text'
import { hideSplash } from '@/platform/splash'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles } from '@/theme/styles'

type ShowcaseFile = Record<string, ComponentType>

/** The bundler's way to import what a folder holds. */
declare const require: {
  context(
    folder: string,
    deep: boolean,
    names: RegExp,
    mode: 'lazy',
  ): { (path: string): Promise<ShowcaseFile>; keys(): string[] }
}

/** Every file beside this one whose name ends in "Showcase" exports a component of its own name. */
const files = require.context('.', false, /Showcase\.tsx$/, 'lazy')

const showcases = files.keys().map((path) => {
  const name = path.slice(2, -4)
  const Content = lazy(async () => ({ default: (await files(path))[name] ?? Missing }))
  return { name, Content }
})

const Missing = () => <Text>The file exports no component of its name.</Text>

const LANGUAGES = ['简', '繁', 'EN']
const FONT_SCALES = [1, 1.2, 0.8]

/** Shows the pieces of the interface kit in all their states, by theme, language and font size. */
export function ShowcaseScreen() {
  const styles = useStyles()
  const { top } = useSafeAreaInsets()
  const [setting, change] = useAtom(userSettingAtom)
  const { appearanceMode = 0, languageMode = 0, fontScale = 1 } = setting
  const [chosen, choose] = useState(showcases[0]?.name)
  const Content = showcases.find(({ name }) => name === chosen)?.Content

  useEffect(() => {
    void hideSplash()
  }, [])

  const dark = appearanceMode === 1
  const language = languageMode % LANGUAGES.length
  const nextScale = FONT_SCALES[(FONT_SCALES.indexOf(fontScale) + 1) % FONT_SCALES.length]
  return (
    <OverlayHost>
      <View style={[styles.page, { paddingTop: top }]}>
        <View style={styles.bar}>
          {showcases.map(({ name }) => (
            <Button
              key={name}
              kind={name === chosen ? 'primary' : 'secondary'}
              title={name.replace('Showcase', '')}
              onPress={() => choose(name)}
              testID={`showcase-${name}`}
            />
          ))}
          <Button
            kind="plain"
            title={dark ? 'Dark' : 'Light'}
            onPress={() => change({ appearanceMode: dark ? 0 : 1 })}
            testID="showcase-theme"
          />
          <Button
            kind="plain"
            title={LANGUAGES[language] ?? ''}
            onPress={() => change({ languageMode: (language + 1) % LANGUAGES.length })}
            testID="showcase-language"
          />
          <Button
            kind="plain"
            title={`${fontScale}×`}
            onPress={() => change({ fontScale: nextScale })}
            testID="showcase-font"
          />
        </View>
        <View style={styles.content}>
          <Suspense fallback={<Loading />}>{Content && <Content />}</Suspense>
        </View>
      </View>
    </OverlayHost>
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.background },
  bar: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, padding: 8 },
  content: { flex: 1 },
}))
