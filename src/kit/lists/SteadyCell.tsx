import { View, type ViewProps } from 'react-native'

/** For rows that keep their height until they are drawn anew; the list measures them then. */
export const SteadyCell = ({ onLayout: _, ...props }: ViewProps) => <View {...props} />
