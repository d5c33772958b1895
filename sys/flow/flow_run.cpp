/*
 * Runs one flow as a queue of steps. execute checks the settings, plans the steps and starts them
 * through go_on, which runs one after the other until a step starts a job in a worker thread.
 * end_job, reached by an event or by the wait in execute, then goes on with the next. Steps push
 * followers to the front of the queue, so these run after the present job and before what was
 * planned. A failure only sets the result, and go_on ends the run before a further step. The steps
 * share the design, the text of its mistake and the flag for simulated names.
 */
#include "flow_run.h"
#include "flow_revision_settings.h"
#include <algorithm>
#include <filesystem>
#include <fio_failure.h>
#include <kep_ogh.h>
#include <kyo_flow.h>
#include <kyo_proj.h>
#include <QCoreApplication>
#include <set>
#include <sstream>
#include <yux_dbm.h>
#include <yux_lox.h>
#include <yux_rdb.h>
#include <yux_zeb.h>
#include <zyl_ntfq.h>

// The argument is %2 because post passes the flow's name as %1.
static constexpr char CANT_WRITE[] = "Can't write file %2!s!/EFLOW_CANT_WRITE";

// For the message above.
static std::string name_unwritten(const std::string& path) {
    return '"' + path + '"' + fio_get_failure(path);
}

static std::string get_flow_name(FSTR_FLOW_ENUM flow) {
    // A flow without a name is told by its number: the value 7 reads "Flow 7".
    const std::string name = fstr_get_app_name(flow);
    return name.empty() ? "Flow " + std::to_string(flow) : name;
}

// These flows start with the design names in plan and need a settings file in check_settings. One
// that is not listed is taken for an export, an import or a flow that is not available.
static bool is_design_flow(FSTR_FLOW_ENUM flow) {
    switch (flow) {
    case FSTR_FLOW_ANALYSIS_AND_ELABORATION:
    case FSTR_FLOW_ANALYSIS_AND_SYNTHESIS:
    case FSTR_FLOW_ASSEMBLER:
    case FSTR_FLOW_FULL_COMPILATION:
    case FSTR_FLOW_HIERARCHY_ELABORATION:
    case FSTR_FLOW_FITTER:
    case FSTR_FLOW_PLACEMENT_AND_ROUTING:
    case FSTR_FLOW_RECOMPILATION:
        return true;
    default:
        return false;
    }
}

// Asked only for design flows, so what is named here must be in is_design_flow too.
static bool makes_programming_file(FSTR_FLOW_ENUM flow) {
    return flow == FSTR_FLOW_ASSEMBLER || flow == FSTR_FLOW_FULL_COMPILATION ||
           flow == FSTR_FLOW_RECOMPILATION;
}

static std::string list_names(const std::vector<std::string>& names) {
    // The loop goes one past the limit: 100 names are listed in full, while of 101 or more the
    // first 100 are followed by "etc.".
    constexpr std::size_t MOST_NAMES = 100;
    std::string list;
    for (std::size_t i = 0; i < names.size() && i <= MOST_NAMES; ++i)
        list += (i > 0 ? ", " : "") + (i < MOST_NAMES ? names[i] : "etc.");
    return list;
}

// Gives the sources by the names the settings have for them. The list is also empty when the
// settings can't be read or `input` has no status; ignored assignments and sources without a
// status are passed over.
static std::vector<std::string> list_newer_sources(const std::string& revision, const std::string& input) {
    // A source made exactly 2 s after the input is not newer, one made 3 s after it is.
    constexpr std::int64_t TOLERANCE = 2'000'000'000; // nanoseconds; copies of a project mix up moments
    const FLOW_REVISION_SETTINGS settings(revision);
    std::vector<ZEB_ASSIGNMENT*> sources;
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(ZEB_VARIABLE_SOURCE_FILE);
    if (settings.get()) settings.get()->get_global_assignment_coll(&request, &sources, false);
    std::vector<std::string> newer;
    FIO_FILE_STATUS made, source;
    if (FIO_FILE_SYSTEM::status(input, &made))
        for (const ZEB_ASSIGNMENT* file : sources)
            if (!file->is_ignored() && FIO_FILE_SYSTEM::status(file->get_value(false), &source) &&
                source.modification_time - made.modification_time > TOLERANCE)
                newer.push_back(file->get_unmodified_value(false));
    return newer;
}

// The report's path comes from m_revision, so that member must stay declared before m_report_file:
// members are initialised in the order of their declaration. The revision is settled here for the
// whole run.
FLOW_RUN::FLOW_RUN(FSTR_FLOW_ENUM flow, const std::string& argument,
                   std::function<void(GEN_EXE_RETURN_CODE)> finish)
    : m_flow(flow)
    , m_name(get_flow_name(flow))
    , m_argument(argument)
    , m_revision(flow_get_revision())
    , m_finish(std::move(finish))
    , m_report_file(rdb_get_filename(m_revision.c_str(), RDB_REPORT_FLOW).c_str()) {}

void FLOW_RUN::publish_progress(int percentage) {
    m_status->set_percentage(percentage);
    // The broadcast carries the address of this local object, which is gone when the method
    // returns.
    const BAT_STATUS_OBJECT status(m_status);
    ntfq_broadcast_notify(NTFQ_MSG_FLOW_STATUS_UPDATED, reinterpret_cast<std::uint64_t>(&status));
}

// Each message goes both to the message system and to the flow's report file.
void FLOW_RUN::post(std::unique_ptr<MSG_POST> message, const char* text, const std::string& argument) {
    message->fill_args(text, m_name, argument);
    message->post();
    m_report_file.write_message(*message);
}

// Doesn't stop the caller, which has to return by itself; go_on sees the result before the next
// step. It may be called more than once in a run, as when check_settings and plan both fail.
void FLOW_RUN::fail(const char* text, const std::string& argument) {
    m_result = GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL;
    post(std::make_unique<MSG_E>(PROJ_PROJECT::get_current()->get_report()), text, argument);
}

void FLOW_RUN::warn(const char* text, const std::string& argument) {
    post(std::make_unique<MSG_W>(PROJ_PROJECT::get_current()->get_report()), text, argument);
}

// The run must be owned by a shared pointer by now, because do_job calls shared_from_this.
GEN_EXE_RETURN_CODE FLOW_RUN::execute() {
    m_report_file.reset();
    publish_progress(0);
    post(std::make_unique<MSG_I>(PROJ_PROJECT::get_current()->get_report()), "Running %1!s!/IFLOW_STARTED",
         "");
    // A failure here doesn't keep plan from filling the queue, but go_on then runs none of it and
    // goes straight to end.
    check_settings();
    plan();
    go_on();
    // Each job that ends may start the next. Without an event loop it is only seen here.
    for (std::size_t i = 0; i < m_jobs.size(); ++i) {
        // end_job may add a job, so the size is asked anew in each round and the loop goes by
        // index: growing a deque invalidates its iterators, though not the addresses of its
        // elements.
        thr_thread_wait(m_jobs[i].thread);
        end_job(&m_jobs[i]);
    }
    return m_result;
}

// Without its file a revision has no device, sources or analyzer, and no design comes of it.
void FLOW_RUN::check_settings() {
    const ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    const FLOW_REVISION_SETTINGS settings(m_revision);
    // fail returns nothing, so this form tells the failure and leaves in one statement. It is used
    // throughout the steps.
    if (!settings.get()) return fail("%2!s!/EFLOW_CANT_READ", zeb->get_failure());
    const std::string file = settings.get()->get_active_revision_path();
    // Export and import do without the file, and so does a design flow while the assignments are
    // transient.
    const bool needs_file = is_design_flow(m_flow) && !zeb->is_in_transient_assignments_mode();
    if (needs_file && !file.empty() && !FIO_FILE_SYSTEM::exists(file))
        fail("Can't find settings file \"%2!s!\"/EFLOW_NO_SETTINGS", file);
}

// Sets out only the outline, since steps queue their followers while they run. A flow of no known
// kind fails with an empty queue.
void FLOW_RUN::plan() {
    const std::string database = gen_get_db_dir_path_string();
    if (is_design_flow(m_flow)) {
        m_steps.emplace_back([this] { read_design_names(); });
        // Has to come after read_design_names and its followers, because it uses the design they
        // have read.
        if (makes_programming_file(m_flow)) m_steps.emplace_back([this] { write_programming_file(); });
    } else if (m_flow == FSTR_FLOW_DATABASE_EXPORT) {
        // Steps run when this method has returned, so the local `database` is captured by value.
        // An import has the two directories the other way round.
        m_steps.emplace_back([=, this] { copy_database(database, m_argument); });
    } else if (m_flow == FSTR_FLOW_DATABASE_IMPORT) {
        m_steps.emplace_back([=, this] { copy_database(m_argument, database); });
    } else {
        fail("%1!s! is not available in this installation/EFLOW_NOT_AVAILABLE");
    }
}

// Goes round as long as steps end without a running job, and leaves once one has started; end_job
// calls it again.
void FLOW_RUN::go_on() {
    while (!m_running_job) {
        // A stop is looked for between steps, and counts only while some remain: one asked for
        // during the last step leaves the result as it is.
        if (flow_is_killed() && !m_steps.empty()) m_result = GEN_EXE_RETURN_CODE_STOPPED;
        if (m_result != GEN_EXE_RETURN_CODE_SUCCESSFUL || m_steps.empty()) return end();
        // Taken out of the queue before the call, because the step may push others to the front,
        // and a later pop_front would remove one of those instead.
        const std::function<void()> step = std::move(m_steps.front());
        m_steps.pop_front();
        step();
    }
}

void FLOW_RUN::end() {
    MSG_REPORT* report = PROJ_PROJECT::get_current()->get_report();
    if (m_result == GEN_EXE_RETURN_CODE_SUCCESSFUL)
        post(std::make_unique<MSG_I>(report), "%1!s! was successful/IFLOW_SUCCESSFUL", "");
    if (m_result == GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL)
        // No error of its own, which would count with the others.
        post(std::make_unique<MSG_POST>(MSG_POST_TYPE_ALERT, report),
             "%1!s! was NOT successful/AFLOW_NOT_SUCCESSFUL", "");
    if (m_result == GEN_EXE_RETURN_CODE_STOPPED)
        post(std::make_unique<MSG_W>(report), "%1!s! was stopped/WFLOW_STOPPED", "");
    // Set before the last broadcast, so that whoever hears of 100 percent finds the status ended.
    m_status->set_ended();
    publish_progress(100);
    m_finish(m_result);
}

// --- file work ---

void FLOW_RUN::run_in_worker(std::function<std::string()> work, const char* failure) {
    // The worker and m_running_job keep this address, which stays good as the deque grows at its
    // end. A step may start only one job, since there is only one m_running_job.
    JOB& job = m_jobs.emplace_back(this, std::move(work), failure);
    // Set before the thread exists, as end_job drops a job that is not the running one.
    m_running_job = &job;
    if (thr_thread_create(&job.thread, do_job, &job)) return;
    // Without a thread the work is done here at once. With no job running, the loop in go_on then
    // carries on by itself, and no event is needed.
    m_running_job = nullptr;
    if (const std::string argument = job.work(); !argument.empty()) fail(failure, argument);
}

void FLOW_RUN::do_job(void* object, void*) {
    JOB* job = static_cast<JOB*>(object);
    // Written before the event is queued and before the thread ends. end_job reads it after one of
    // these, so it needs no lock; the same goes for members that the work sets, such as m_design.
    job->argument = job->work();
    // The shared pointer in the event keeps the run, and with it the job, alive until the event is
    // handled, even if execute has returned. Without an application the wait in execute is what
    // calls end_job.
    if (QCoreApplication* application = QCoreApplication::instance())
        QMetaObject::invokeMethod(
            application, [run = job->run->shared_from_this(), job] { run->end_job(job); },
            Qt::QueuedConnection);
}

// Told twice of each job: by its event, and by who waits for its thread.
void FLOW_RUN::end_job(const JOB* job) {
    // The second telling finds another job running, or none. Without this test it would start a
    // further step beside a running job.
    if (job != m_running_job) return;
    // Must be null before go_on, whose loop does nothing while a job is running.
    m_running_job = nullptr;
    if (!job->argument.empty()) fail(job->failure, job->argument);
    go_on();
}

// --- steps ---

std::string FLOW_RUN::get_input(const char* extension) const {
    // Nothing is put between the parts, so the directory has to end in a slash: "/work/" and "top"
    // give "/work/top.names".
    return PROJ_PROJECT::get_current()->get_directory() + m_revision + extension;
}

// There is no compiler: the names of the compiled design come with the project.
void FLOW_RUN::read_design_names() {
    // There are three ways on: no names but a simulation, which then supplies them; names that
    // exist, which are read and copied; or neither, where a warning is given and the names of the
    // former design are read from the target.
    if (m_revision.empty()) return fail("%1!s! needs a revision/EFLOW_NO_REVISION");
    const std::string names = get_input(".names");
    const std::string target = lox_get_names_path(m_revision);
    const bool is_new = FIO_FILE_SYSTEM::exists(names);
    if (!PROJ_PROJECT::has_input(names) && PROJ_PROJECT::has_input(get_input(".sim.vcd")))
        return list_simulated_names(target);
    // Queued before the reading starts, but run after it and only if it succeeded. So names that
    // give no design don't replace the compiled ones.
    if (is_new)
        m_steps.emplace_front([=, this] { copy_design_names(names, target); });
    else
        warn("Can't find design names %2!s! -- the compiled design stays as it was/WFLOW_NO_NAMES",
             PROJ_PROJECT::has_input(names) ? '"' + names + '"' // a link to what can't be reached now
                                            : "or a simulation \"" + get_input(".sim.vcd") + '"');
    // Only new names can fail the flow, and only when no design comes of them. If there is a
    // design in spite of a mistake, the text is kept for the warning in copy_design_names. Former
    // names that can't be read just leave m_design null.
    const auto read = [=, this]() -> std::string {
        std::string mistake;
        m_design = LOX_ACTION_PT_INSTANCE::read(is_new ? names : target, &mistake);
        if (!is_new || mistake.empty()) return "";
        m_names_mistake = '"' + names + "\" -- " + mistake;
        return m_design ? "" : m_names_mistake;
    };
    run_in_worker(read, "Can't use the design names %2!s!/EFLOW_BAD_NAMES");
}

void FLOW_RUN::copy_design_names(const std::string& names, const std::string& target) {
    if (!m_names_mistake.empty())
        warn("There is a mistake in the design names %2!s!/WFLOW_BAD_NAMES", m_names_mistake);
    // Told only where a simulation exists, because only then are there other names to fall back
    // on.
    if (PROJ_PROJECT::has_input(get_input(".sim.vcd")) && !list_newer_sources(m_revision, names).empty())
        post(std::make_unique<MSG_I>(PROJ_PROJECT::get_current()->get_report()),
             "The design names \"%2!s!\" are older than source files, and may lack new signals. Without that "
             "file the names come from the simulation/IFLOW_OLD_NAMES",
             m_revision + ".names");
    // Captures copies of both paths, as those of the step are gone when go_on drops it, which may
    // be while the worker still runs.
    const auto copy = [=] {
        // Somebody may have tidied the project, which is open.
        const bool is_copied = FIO_FILE_SYSTEM::create_directory(FIO_PATH(target).full_directory()) &&
                               FIO_FILE_SYSTEM::copy(names, target, true);
        return is_copied ? "" : name_unwritten(target);
    };
    run_in_worker(copy, CANT_WRITE);
}

// Where no names come with the project, its simulation has them. One of no use fails a compilation with an
// analyzer only, which needs more of it.
void FLOW_RUN::list_simulated_names(const std::string& target) {
    const std::string dump = get_input(".sim.vcd");
    // Queued first but run after the job below, which sets the flag and the mistake that decide
    // between the two messages.
    m_steps.emplace_front([=, this] {
        if (m_has_simulated_names)
            post(std::make_unique<MSG_I>(PROJ_PROJECT::get_current()->get_report()),
                 "The design names are those of %2!s!/IFLOW_SIMULATED_NAMES",
                 '"' + m_design->get_m_rooted_at()->get_unit_name() + "\" in the simulation \"" + dump + '"');
        else
            warn("Can't take the design names from the simulation %2!s! -- the compiled design stays as it "
                 "was/WFLOW_NO_SIMULATED_NAMES",
                 '"' + dump + "\" -- " + m_names_mistake);
    });
    // The top entity is fetched as the closure is made, so the settings are read in the calling
    // thread and the worker gets only the text.
    const auto list = [=, this, top = FLOW_REVISION_SETTINGS(m_revision).get_value(ZEB_VARIABLE_TOP_ENTITY)] {
        std::ostringstream names;
        // Three stages, each skipped after a mistake: take the names from the dump, write them to
        // the target, read them back. Only a target that can't be written fails the flow. Other
        // mistakes return an empty text and end as a warning.
        m_names_mistake = ogh_write_design_names(dump, top, names);
        if (m_names_mistake.empty() &&
            !(FIO_FILE_SYSTEM::create_directory(FIO_PATH(target).full_directory()) &&
              FIO_FILE_SYSTEM::replace(target, names.view())))
            return name_unwritten(target);
        if (m_names_mistake.empty()) m_design = LOX_ACTION_PT_INSTANCE::read(target, &m_names_mistake);
        m_has_simulated_names = m_design != nullptr;
        return std::string();
    };
    run_in_worker(list, CANT_WRITE);
}

// Puts the analyzer into the design when the revision has one enabled.
void FLOW_RUN::write_programming_file() {
    const FLOW_REVISION_SETTINGS settings(m_revision);
    const std::string target = ogh_get_design_image_path(m_revision);
    // Shared because the queued steps and the workers go on using the image after this method has
    // returned.
    const auto image = std::make_shared<OGH_DESIGN_IMAGE>();
    const auto write = [=, this] {
        run_in_worker([=] { return image->write(target) ? "" : name_unwritten(target); }, CANT_WRITE);
    };
    // Whatever is not "on" counts as off, also the "" of an absent assignment or of settings that
    // can't be read. The image is then written without a session having been read, and only over
    // an existing file.
    if (gen_stricmp(settings.get_value(ZEB_VARIABLE_ENABLE_ANALYZER).c_str(), "on") != 0) {
        // The device would go on with the analyzer of the former design.
        if (FIO_FILE_SYSTEM::exists(target)) write();
        return;
    }
    FIO_PATH session = settings.get_value(ZEB_VARIABLE_ANALYZER_FILE);
    if (session.empty()) return fail("%1!s! needs an analyzer file/EFLOW_NO_ANALYZER_FILE");
    // A relative name counts from the project's directory, not from the one the process runs in.
    session.become_absolute(PROJ_PROJECT::get_current()->get_directory());
    if (!FIO_FILE_SYSTEM::exists(session.fullpath()))
        return fail("Can't find analyzer file \"%2!s!\"/EFLOW_LOST_ANALYZER_FILE", session.fullpath());
    if (!image->read_session(session.fullpath().c_str()))
        return fail("Can't put the analyzer of file \"%2!s!\" into the design/EFLOW_NO_ANALYZER",
                    session.fullpath());
    // Queued before read_signals, which puts its warnings in front. The order is then: read the
    // signals, give the warnings, write the image. If the reading fails, nothing is written; if
    // there is no simulation, writing comes next.
    m_steps.emplace_front(write);
    tell_missing_signals(*image);
    read_signals(image);
}

void FLOW_RUN::tell_missing_signals(const OGH_DESIGN_IMAGE& image) {
    if (!m_design) return;
    const auto find = [root = m_design->get_m_rooted_at()](const std::string& name) {
        return root->find_in_descendants(name.c_str(), false);
    };
    std::vector<std::string> missing;
    for (const std::string& name : image.get_signals()) {
        const LOX_INSTANCE_NAME* found = find(name);
        if (!found || !found->is_signal()) missing.push_back(name);
    }
    if (!missing.empty() && !m_has_simulated_names) // else the simulation tells what it lacks
        warn("The design has no signals of these names that the analyzer can capture: "
             "%2!s!/WFLOW_UNKNOWN_SIGNALS",
             list_names(missing));

    std::set<std::string> cut; // buses that have got wider, or lost bits in the list
    for (const OGH_DESIGN_IMAGE::GROUP& group : image.get_groups()) {
        const LOX_INSTANCE_NAME* bus = find(group.name);
        if (!bus) continue;
        // The wires are looked up in the design and compared by address with the members of the
        // bus. If the bus has 8 bits now and the group holds 4 of them, the other 4 are not in the
        // set and the bus counts as cut. Members that have a dimension themselves are not bits and
        // are passed over.
        std::set<const LOX_INSTANCE_NAME*> bits;
        std::ranges::transform(group.wires, std::inserter(bits, bits.end()), find);
        if (std::ranges::any_of(bus->get_members(),
                                [&](auto* bit) { return !bit->has_dimension() && !bits.contains(bit); }))
            cut.insert(group.name);
    }
    if (!cut.empty())
        warn(
            "The analyzer lacks bits of these buses, so it shows other values. Delete the buses and add them "
            "again: %2!s!/WFLOW_CUT_BUSES",
            list_names({cut.begin(), cut.end()}));
}

// By them the design is found in its simulation, where each takes a search.
static std::vector<std::string> get_first_signals(const LOX_ACTION_PT_INSTANCE* design) {
    // Limits the signals taken, not the names visited: those that can't be tapped don't count.
    constexpr std::size_t MOST_NAMES = 1000;
    std::vector<std::string> names;
    if (!design) return names;
    const LOX_INSTANCE_NAME* root = design->get_m_rooted_at();
    for (auto name = root->begin_descendant(); name != root->end_descendant() && names.size() < MOST_NAMES;
         ++name)
        if ((*name)->check_flag(LOX_NAME_CAN_BE_TAPPED)) names.push_back((*name)->get_short_hpath());
    return names;
}

// There is no simulator either: what the design's signals do comes with the project, or the device makes it
// up.
void FLOW_RUN::read_signals(const std::shared_ptr<OGH_DESIGN_IMAGE>& image) {
    // A missing simulation is no failure. No job is started, and the flow goes on with the image
    // as it is.
    const std::string dump = get_input(".sim.vcd");
    if (!PROJ_PROJECT::has_input(dump))
        return warn(
            "There is no simulation \"%2!s!\", so the device makes up the samples/WFLOW_NO_SIMULATION", dump);
    if (const std::vector<std::string> newer = list_newer_sources(m_revision, dump); !newer.empty())
        warn("Source files are newer than the simulation, which has to be made again if they changed the "
             "design: %2!s!/WFLOW_OLD_SIMULATION",
             list_names(newer));
    // Waits for the job below, since only then does the image know its place, its detour and what
    // it missed.
    m_steps.emplace_front([=, this] {
        const std::string place = " -- looked for in " + image->get_place();
        if (!image->get_detour().empty())
            warn("In the simulation the analyzer's signals are those of %2!s!/WFLOW_OTHER_INSTANCE",
                 image->get_place() + " -- " + image->get_detour());
        if (!image->get_missing_wires().empty())
            warn("The simulation has no values of these signals, which stay low: %2!s!/WFLOW_NO_SIGNALS",
                 list_names(image->get_missing_wires()) + place);
        if (!image->get_missing_clocks().empty())
            warn("The simulation doesn't have the analyzer's clock, so each unit of its time becomes a "
                 "sample: %2!s!/WFLOW_NO_CLOCK",
                 list_names(image->get_missing_clocks()) + place);
        if (!image->get_outer_clocks().empty())
            warn("The simulation has the analyzer's clock only around its signals, where it may be another "
                 "one: %2!s!/WFLOW_OUTER_CLOCK",
                 list_names({image->get_outer_clocks().begin(), image->get_outer_clocks().end()}));
    });
    // Only the names of a file must be looked for. The simulation's own are those of its top entity.
    const bool has_names = m_design && !m_has_simulated_names;
    // Names and root are worked out before the worker starts. With names from a file the root is
    // the design's own unit; otherwise the list is empty and the root is the top entity of the
    // settings.
    run_in_worker(
        [=, names = get_first_signals(has_names ? m_design.get() : nullptr),
         root = has_names ? m_design->get_m_rooted_at()->get_unit_name()
                          : FLOW_REVISION_SETTINGS(m_revision).get_value(ZEB_VARIABLE_TOP_ENTITY)] {
            const std::string reason = image->read_signals(dump, names, root);
            return reason.empty() ? "" : '"' + dump + "\" -- " + reason;
        },
        "Can't use the simulation %2!s!/EFLOW_NO_SIMULATION");
}

void FLOW_RUN::copy_database(const std::string& from, const std::string& to) {
    const std::string project = PROJ_PROJECT::get_current()->get_directory();
    // The slash marks both as directories, so that a file pattern can be put right behind the
    // path, as is done below.
    FIO_PATH source = from + "/", target = to + "/";
    source.become_absolute(project);
    target.become_absolute(project);
    // An empty argument has become "/" by now, which exists, so it is tested for separately.
    for (const FIO_PATH& directory : {source, target})
        if (m_argument.empty() || !FIO_FILE_SYSTEM::exists(directory))
            return fail("Can't find directory \"%2!s!\"/EFLOW_NO_DIRECTORY", directory.fullpath());
    // Sources of the project have names like files of the database.
    std::error_code error;
    // Compares the directories themselves, not their spelling, so a link to the project is found
    // too. An error counts as a different directory.
    for (const FIO_PATH& directory : {source, target})
        if (std::filesystem::equivalent(directory.fullpath(), project, error))
            return fail("\"%2!s!\" holds the project itself -- choose another directory/EFLOW_OWN_DIRECTORY",
                        project);
    // Only an export writes to the argument. The target of an import is the project's own
    // database.
    if (to == m_argument && !FIO_FIND(target.fullpath() + "*.kpf").first().empty())
        return fail("\"%2!s!\" holds another project -- choose another directory/EFLOW_OTHERS_DIRECTORY",
                    target.fullpath());
    // Asked before the job starts, so a source without files of this revision leaves the target
    // untouched.
    if (DBM_INFO::get_files(m_revision, source.fullpath()).empty())
        return fail("Can't find a database of the revision in \"%2!s!\"/EFLOW_NO_DATABASE",
                    source.fullpath());
    const auto copy = [=, this] {
        const bool is_copied = DBM_INFO::copy_revision(m_revision.c_str(), source.fullpath().c_str(),
                                                       m_revision.c_str(), target.fullpath().c_str(), true);
        return is_copied ? "" : target.fullpath();
    };
    run_in_worker(copy, "Can't copy all files to \"%2!s!\"/EFLOW_CANT_COPY");
}
