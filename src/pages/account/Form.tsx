import { View, type ViewProps } from 'react-native'

export interface FormProps extends ViewProps {
  /** Only browsers call it: when a password manager has filled in the fields and sends them. */
  onSubmit: () => void
}

/** Fields that belong together. */
export const Form = ({ onSubmit: _, ...props }: FormProps) => <View {...props} />
