import CoreText
import ExpoModulesCore

/** Fonts that the system has, or fetches when an app asks for them. */
public class FontActivatorModule: Module {
  public func definition() -> ModuleDefinition {
    Name("FontActivator")

    AsyncFunction("isFontAvailable") { (family: String) -> Bool in
      return isAvailable(family)
    }

    AsyncFunction("activate") { (family: String, promise: Promise) in
      let fonts = isAvailable(family) ? [] : fontsToFetch(of: family)
      if fonts.isEmpty {
        settle(promise, family)
        return
      }
      CTFontDescriptorMatchFontDescriptorsWithProgressHandler(fonts as CFArray, nil) { state, _ in
        // Nothing may follow a failure. The promise takes the first answer only.
        if state == .didFinish || state == .didFailWithError {
          settle(promise, family)
        }
        return true
      }
    }
  }
}

/** By the names that styles of text may use. */
private func isAvailable(_ family: String) -> Bool {
  return !UIFont.fontNames(forFamilyName: family).isEmpty || UIFont(name: family, size: 12) != nil
}

private func settle(_ promise: Promise, _ family: String) {
  if isAvailable(family) {
    promise.resolve(true)
  } else {
    promise.reject("ERR_FONT_UNAVAILABLE", "The system has no font \(family)")
  }
}

/** The system fetches fonts by their own names, not by that of their family. */
private func fontsToFetch(of family: String) -> [CTFontDescriptor] {
  let any = CTFontDescriptorCreateWithAttributes([kCTFontDownloadableAttribute: true] as CFDictionary)
  let offered = CTFontDescriptorCreateMatchingFontDescriptors(any, nil) as? [CTFontDescriptor] ?? []
  return offered
    .filter { font in
      CTFontDescriptorCopyAttribute(font, kCTFontFamilyNameAttribute) as? String == family
    }
    .compactMap { font in
      CTFontDescriptorCopyAttribute(font, kCTFontNameAttribute) as? String
    }
    .map { name in
      CTFontDescriptorCreateWithAttributes([kCTFontNameAttribute: name] as CFDictionary)
    }
}
