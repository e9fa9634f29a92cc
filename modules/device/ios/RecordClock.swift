import ExpoModulesCore

private let key = "recordTimeZone"
private let halfAYear = 182 * 86_400

/** The zone in which the app counts its days; nil where that is the phone's. */
enum RecordClock {
  /** The phone's own zone, first asked for while the clock still shows it. */
  static let systemZone = TimeZone.current.identifier

  static var zone: String? {
    return UserDefaults.standard.string(forKey: key)
  }

  /** Counts from the next start. */
  static func keep(_ zone: String?) {
    UserDefaults.standard.set(zone, forKey: key)
  }

  /** The app's engine looks at its zone as it is made, so this comes before. */
  static func start() {
    _ = systemZone
    guard let id = zone, let known = TimeZone(identifier: id) else {
      return
    }
    setenv("TZ", id, 1)
    if !shows(known) {
      unsetenv("TZ")
    }
  }

  /**
   Whether the clock now has the zone's time, in summer as in winter; it has UTC where the phone hides its
   zones from the app.
   */
  private static func shows(_ zone: TimeZone) -> Bool {
    return [0, halfAYear].allSatisfy { later in
      var moment = time(nil) + later
      var local = tm()
      localtime_r(&moment, &local)
      return local.tm_gmtoff == zone.secondsFromGMT(for: Date(timeIntervalSince1970: TimeInterval(moment)))
    }
  }
}

public class RecordClockSubscriber: ExpoAppDelegateSubscriber {
  public func appDelegateWillBeginInitialization() {
    RecordClock.start()
  }
}
