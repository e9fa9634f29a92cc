import ExpoModulesCore

/** The choice of the zone in which records count. */
public class TimeZoneModule: Module {
  public func definition() -> ModuleDefinition {
    Name("NmTimeZone")

    Constant("recordTimeZone") {
      RecordClock.zone
    }

    Constant("systemTimeZone") {
      RecordClock.systemZone
    }

    AsyncFunction("setTimeZone") { (id: String?) in
      RecordClock.keep(id)
    }

    AsyncFunction("getTimeZones") { (locale: String) -> [[String: Any?]] in
      let language = Locale(identifier: locale)
      return TimeZone.knownTimeZoneIdentifiers.compactMap(TimeZone.init(identifier:)).map { zone -> [String: Any?] in
        return [
          "id": zone.identifier,
          "name": zone.localizedName(for: .generic, locale: language) ?? "",
          "offset": zone.secondsFromGMT() / 60
        ]
      }
    }
  }
}
