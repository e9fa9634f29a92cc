import { Input, type InputProps } from '@/kit/Input'

/** One text that wraps. The return key leads on rather than into a new line. */
export const GrowingInput = ({ style, ...props }: Omit<InputProps, 'multiline'>) => (
  <Input
    multiline
    scrollEnabled={false}
    submitBehavior="submit"
    // Browsers know only this one, and need it to report the return key.
    blurOnSubmit
    {...props}
    style={[GROWS, style]}
  />
)

// Text areas of browsers do not grow by themselves.
const GROWS: object = { fieldSizing: 'content' }
