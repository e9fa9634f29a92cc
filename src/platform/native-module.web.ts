/**
 * Answers null for every name, so callers must manage without the module.
 */
export const nativeModule = <T extends object>(_name: string): T | null => null
